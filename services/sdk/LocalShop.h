#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Offered.h"
#include "services/sdk/LocalSdk.h"

namespace Bramblewick {
struct PlatformDialog;
}

namespace PublisherSdk {

// ask: the buyer decides, as in any shop, or it sells where nobody can show the question. refuse: it doesn't even open.
enum class ShopAnswer { ask, sell, refuse, fail, cancel };
ENUM(ShopAnswer, ask, sell, refuse, fail, cancel)

// How the shop treats whoever buys. A developer says so in shop.json in the players' folder, which is read
// again at each purchase, or in the console: Shop ask|sell|refuse|fail|cancel [seconds] [times]
struct ShopBehaviour {
    ShopAnswer answer = ShopAnswer::ask;
    float seconds = 1;       // until the answer
    std::int32_t times = 1;  // how often the answer comes; 0: only at the next start
    bool open = true;        // false: the game finds no shop when it starts
    REFLECT(answer, seconds, times, open)
};

// The test shop: nothing costs anything, and it treats the game as badly as real ones do. What is paid and
// not finished it remembers, whatever becomes of the game.
class LocalShop : public Object {
public:
    void OnInjected() override;

    ShopBehaviour Behaviour() const;
    void Behave(const ShopBehaviour& how);

private:
    struct Purchase {
        std::string id;
        bool finished = false;  // the game has given what was bought; only what can be bought once is kept after that
        REFLECT(id, finished)
    };
    struct Books {
        std::map<std::string, int> sold;  // how often, ever
        std::vector<Purchase> purchases;
        REFLECT(sold, purchases)
    };

    void OfferMethods();
    bool Open();
    bool CanStart(const std::string& id) const;
    bool Begin(const std::string& id);
    void Answer(const std::string& id, const ShopBehaviour& how);
    void Complete(const std::string& id);
    void Finish(const std::string& id);
    void Restore(const std::string& id);

    bool IsHeld(const std::string& id) const;
    bool Enter(const Books& next);  // what can't be written hasn't happened

    Dependency<LocalSdk> sdk{this};
    Lodestar::Offered<Bramblewick::PlatformDialog> dialog{this};
    std::vector<std::string> products, consumable;
    Books books;
    std::map<std::string, double> busyUntil;  // with the player's answer, in real seconds
    ShopBehaviour behaviour;                  // of the console, where there is no folder
};

}
