#include "economy/store/PiggyBankButton.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"
#include "ui/elements/BarFill.h"

namespace Bramblewick::PiggyBank {

using namespace Engine;

void PiggyBankButton::OnStart() {
    piggyBank->OnUpdated.Add(this, [this] { UpdateState(); });
    root->GetComponentInChildren<Button>()->onClick.Add(this, [this] { piggyBank->ShowPiggyBank({}); });
    UpdateState();
    StartRoutine(ShowTimer());
}

void PiggyBankButton::UpdateState() {
    root->SetActive(piggyBank->IsButtonVisible());
    bool isFull = bool(piggyBank->ResetTimer());
    progressObject->SetActive(!isFull);
    timerObject->SetActive(isFull);
    FillBar(*progressBar, float(piggyBank->CoinsCurrent()) / float(piggyBank->CoinsMax()));
    progressText->SetText(std::to_string(piggyBank->CoinsCurrent()) + " / " + std::to_string(piggyBank->CoinsMax()));
}

Routine PiggyBankButton::ShowTimer() {
    for (;;) {
        if (auto timer = piggyBank->ResetTimer())
            timerText->SetText(Tools::GetTimeString(Strings::Of(world()), timer->RemainingTimeSpan()));
        co_await RealSeconds{0.3f};
    }
}

}
