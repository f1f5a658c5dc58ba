#include "economy/store/OfferWindow.h"
#include "economy/store/OfferController.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"
#include "ui/rewards/RewardItemObject.h"

namespace Bramblewick::Offers {

using namespace Engine;

// ---- the window ----

void OfferWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    auto* source = given ? world().scenes.FindTemplate(given->content) : nullptr;
    if (!source)
        return Corrupted();
    if (content)
        content->Destroy();  // of the last opening
    content = world().scenes.Instantiate(*source, offerContainer.get());
    offers->OnOfferUpdated.Remove(this);
    offers->OnOfferUpdated.Add(this, [this] { Cancel(); });
    timer = given->TimerData;
}

void OfferWindow::UpdateMe() {
    if (timer)
        timerText->SetText(Tools::GetTimeString(Strings::Of(world()), timer->RemainingTimeSpan()));
}

void OfferWindow::Close(const Callback<>& onClose) {
    offers->OnOfferUpdated.Remove(this);
    WindowBehaviour::Close(onClose);
}

std::any OfferWindow::ExampleData() const {
    auto time = std::make_shared<Lodestar::TimerData>();
    time->endTime = Lodestar::DateTime::Now() + std::chrono::minutes(23 * 60 + 14);
    return Data{"store/OfferPicnic", time};
}

// ---- what it sells ----

void OfferLot::OnStart() {
    auto* lot = bankSettings->AnyLot(view->Key());
    if (!lot)
        return;
    view->Init(
        *lot, bank->GetPrice(lot->key).value_or(Strings::Of(world()).Euros(lot->defaultPrice)),
        [this](Image& image, ItemType type) { image.sprite = itemGraphics->Item(type); },
        [this](Bank::BankKey key) { Buy(key); });
    bank->OnLotGiven.Add(this, [this](Bank::BankKey key) {  // also when the store has answered late
        if (key == view->Key())
            object().GetComponentInParent<OfferWindow>()->Submit();
    });
}

void OfferLot::Buy(Bank::BankKey lot) {
    if (object().GetComponentInParent<OfferWindow>()->TakesBuyers())
        bank->BuyAndWait(lot, {});
}

// ---- the way to it ----

void OfferButton::OnStart() {
    offers->OnOfferUpdated.Add(this, [this] { root->SetActive(offers->HasOffer()); });
    root->SetActive(offers->HasOffer());
    root->GetComponentInChildren<Button>()->onClick.Add(this, [this] { offers->ShowOffer({}); });
}

}
