#include "economy/store/PiggyBankMatchPanel.h"
#include "engine/anim/Tween.h"
#include "sound/AudioManager.h"
#include "text/Strings.h"

namespace Bramblewick::PiggyBank {

using namespace Engine;

static Tween Count(Text& text, int from, int to, float seconds) {
    auto show = [&text](float value) { text.SetText(std::to_string(int(std::nearbyint(value)))); };
    return Tween::Value(&text, float(from), float(to), seconds, show).Eased(Ease::Linear);
}

void PiggyBankMatchPanel::Show(int previous, int current, int max, std::function<void()> onAnimationEnd) {
    auto full = Strings::Of(world()).Get("piggy_bank_panel_full");
    bool wasFull = previous >= max;
    float seconds = animator->ClipLength("collect") * 0.7f;
    coinPopupText->SetText(wasFull ? full : std::to_string(previous));
    coinGainText->SetText(std::to_string(current - previous));
    Count(*coinGainText, current - previous, 0, seconds).OnComplete(this, [this] { coinGainText->SetText(""); });
    if (!wasFull) {
        audioManager->PlaySound("match3_piggybank_coin_flight");
        Count(*coinPopupText, previous, current, seconds).OnComplete(this, [=, this] {
            coinPopupText->SetText(current >= max ? full : std::to_string(current));
        });
    }
    StartRoutine(Play(wasFull, std::move(onAnimationEnd)));
}

Routine PiggyBankMatchPanel::Play(bool wasFull, std::function<void()> onAnimationEnd) {
    animator->Play(wasFull ? "PiggyBankFullCollecting" : "PiggyBankCoinCollecting", 0, 0.0f);
    co_await Seconds{animator->ClipLength(wasFull ? "full" : "collect")};
    object().Destroy();
    onAnimationEnd();
}

}
