#include "economy/store/BankControllerState.h"

namespace Bramblewick::Bank {

void BankControllerState::RegisterPurchase(BankKey key, std::int64_t timestamp, BankSettings::ItemSize size) {
    purchases.push_back({key, timestamp, size});
}

bool BankControllerState::TakeOver(const BankControllerState& other, const std::function<bool(BankKey)>& isSoldOnce) {
    auto before = purchases.size();
    auto unmatched = purchases;
    for (auto& purchase : other.purchases) {
        auto same = std::ranges::find_if(unmatched, [&](const PurchaseInfo& mine) {
            return mine.Key == purchase.Key && (mine.Timestamp == purchase.Timestamp || isSoldOnce(purchase.Key));
        });
        if (same != unmatched.end()) {
            unmatched.erase(same);
            continue;
        }
        purchases.push_back(purchase);
        if (!owed)
            owed.emplace();
        owed->push_back(purchase);
    }
    std::ranges::stable_sort(purchases, {}, &PurchaseInfo::Timestamp);
    return purchases.size() > before;
}

bool BankControllerState::WasBought(BankKey key) const {
    return std::ranges::any_of(purchases, [key](const PurchaseInfo& purchase) { return purchase.Key == key; });
}

Activity BankControllerState::MyActivity() const {
    constexpr std::int64_t hour = 3600;
    if (purchases.empty())
        return Activity::NoPayments;
    if (purchases.size() == 1)
        return Activity::SinglePayment;
    auto gap = purchases.back().Timestamp - purchases[purchases.size() - 2].Timestamp;
    if (gap < 168 * hour)
        return Activity::FrequentPayments;
    return gap < 720 * hour ? Activity::InfrequentPayments : Activity::RarePayments;
}

}
