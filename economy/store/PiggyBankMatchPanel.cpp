#include "economy/store/PiggyBankMatchPanel.h"
#include "engine/anim/Tween.h"
#include "sound/AudioManager.h"
#include "text/Strings.h"

namespace Bramblewick::PiggyBank {

using namespace Engine;

void PiggyBankMatchPanel::Show(int previous, int current, int max, std::function<void()> onAnimationEnd) {
    auto full = Strings::Of(world()).Get("piggy_bank_panel_full");
    bool wasFull = previous >= max;
    float seconds = animator->ClipLength("collect") * 0.7f;
    auto count = [=](Text& text, int from, int to, auto words) {
        auto show = [&text, words](float value) { text.SetText(words(int(std::nearbyint(value)))); };
        Tween::Value(&text, float(from), float(to), seconds, show).Eased(Ease::Linear);
    };
    coinPopupText->SetText(wasFull ? full : std::to_string(previous));
    count(*coinGainText, current - previous, 0, [](int left) { return left ? "+" + std::to_string(left) : ""; });
    if (!wasFull) {
        audioManager->PlaySound("match3_piggybank_coin_flight");
        count(*coinPopupText, previous, current, [=](int saved) { return saved < max ? std::to_string(saved) : full; });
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
