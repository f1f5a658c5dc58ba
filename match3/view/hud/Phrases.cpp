#include "match3/view/hud/Phrases.h"
#include "framework/core/Check.h"
#include "match3/mechanics/Module.h"

namespace Bramblewick::Match3::View {

// ---- LevelInfo ----
void LevelInfo::OnAwake() {
    PanelBehaviour::OnAwake();
    root->SetActive(false);
}

void LevelInfo::Initialize(const std::vector<LevelGoal>& goals, const Field* field) {
    if (isShowing) {  // a level that was left early
        isShowing = false;
        onShowEnd.clear();
        onHideEnd.clear();
        animator->Rebind();
        root->SetActive(false);
    }
    for (std::size_t i = 0; i < goalObjects.size(); ++i) {
        goalObjects[i]->SetActive(i < goals.size());
        if (i >= goals.size())
            continue;
        auto& goal = goals[i];
        goalObjects[i]->GetComponentInChildren<Image>("Icon")->sprite = extraGoals->GetGoalIcon(goal.Item(), field);
        goalObjects[i]->GetComponentInChildren<Text>("Count")->SetText(std::to_string(goal.Target()));
    }
}

void LevelInfo::Show(Callback onShow, Callback onHide) {
    Lodestar::Check::False<Lodestar::InvalidOperationException>(isShowing, "Level info is already showing");
    isShowing = true;
    root->SetActive(true);
    canvasGroup->alpha = 1;
    animator->SetTrigger("PanelShow");
    if (onShow)
        onShowEnd.push_back(std::move(onShow));
    if (onHide)
        onHideEnd.push_back(std::move(onHide));
}

void LevelInfo::OnStateExited(int nameHash) {
    // Taken before they are called: one of them may show the panel again.
    if (nameHash == NameHash("PanelShow")) {
        for (auto& call : std::exchange(onShowEnd, {}))
            call();
    } else if (nameHash == NameHash("PanelHide")) {
        isShowing = false;
        canvasGroup->alpha = 0;
        root->SetActive(false);
        for (auto& call : std::exchange(onHideEnd, {}))
            call();
    }
}

void LevelInfo::ShowStart(bool shouldShowStart, Callback onHideEnded) {
    Set(*levelStartObject);
    if (shouldShowStart)
        Show({}, std::move(onHideEnded));
    else if (onHideEnded)
        onHideEnded();
}

void LevelInfo::ShowEnding(bool success, Callback onHide) {
    Set(success ? *levelEndObject : *clockObject);
    Show({}, std::move(onHide));
}

// ---- LevelCompletePhrase ----
void LevelCompletePhrase::OnAwake() {
    PanelBehaviour::OnAwake();
    root->SetActive(false);
}

void LevelCompletePhrase::Show() {
    root->SetActive(true);
    animator->SetTrigger("Show");
    for (auto* confetti : root->GetComponentsInChildren<ParticleSystem>())
        confetti->Play();
    StopRoutine(hiding);  // of a message before
    hiding = DoAfterDelay(hideDelay, [this] { root->SetActive(false); });
}

// ---- ShufflePhrase ----
void ShufflePhrase::OnAwake() {
    PanelBehaviour::OnAwake();
    root->SetActive(false);
}

void ShufflePhrase::Show() {
    root->SetActive(true);
    canvasGroup->alpha = 1;
    anim->SetBool("IsShown", true);
    for (auto* leaves : root->GetComponentsInChildren<ParticleSystem>())
        leaves->Play();
}

void ShufflePhrase::OnStateEntered(int nameHash) {
    if (nameHash == NameHash("Idle")) {
        canvasGroup->alpha = 0;
        root->SetActive(false);
    } else if (nameHash == NameHash("ShufflePhraseStart"))
        TriggerDelay();
}

void ShufflePhrase::TriggerDelay() {
    StopRoutine(disappearDelay);
    disappearDelay = DoAfterDelay(design->durations.shufflePhrase.Total(), [this] { anim->SetBool("IsShown", false); });
}

// ---- FinalCascadeSkipPanel ----
void FinalCascadeSkipPanel::OnAwake() {
    SetMessageEnabled(false);
    skipButton->onClick.Add(this, [this] {
        auto call = std::exchange(action, {});
        Close();
        if (call)
            call();
    });
}

void FinalCascadeSkipPanel::SetMessageEnabled(bool enabled) {
    messageGroup->alpha = enabled ? visibleValue : invisibleValue;
    messageGroup->interactable = messageGroup->blocksRaycasts = enabled;
}

void FinalCascadeSkipPanel::Show(std::function<void()> onClick) {
    action = std::move(onClick);
    SetMessageEnabled(true);
    pulse.Kill();
    pulse = Tween::To(messageGroup.get(), messageGroup->alpha, pulseVisibleValue, pulseTime)
                .Eased(Ease::InOutSine)
                .Looped(-1, Tween::Loop::Yoyo);
}

void FinalCascadeSkipPanel::Close() {
    action = {};
    pulse.Kill();
    SetMessageEnabled(false);
}

// ---- CoinsPanel ----
void CoinsPanel::OnAwake() { appearance = design->durations.coinsPanelAppearance; }
void CoinsPanel::OnStart() {
    if (!shown)
        root->SetActive(false);
}

void CoinsPanel::ShowPanel() {
    if (std::exchange(shown, true))
        return;
    root->SetActive(true);
    auto& bar = *root;
    auto place = bar.localPosition();
    bar.SetLocalPosition(place + Vec3(0, hideHeightOffset, 0));
    Tween::LocalMove(bar, place, appearance);
}

void CoinsPanel::Reset() {
    Tween::KillAll(*root, true);
    root->SetActive(shown = false);
    SetCoinsCount(0);
}

void CoinsPanel::SetCoinsCount(int count) {
    coinsCount = count;
    coinsText->SetText(std::to_string(count));
}

}
