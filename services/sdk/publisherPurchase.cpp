#include "services/sdk/publisherPurchase.h"

namespace PublisherSdk {

using namespace EngineWrapperUtilities;

static std::string ListText(const TextList& ids) { return ConvertArrayOfStringsToJsonString(ids).value_or("[]"); }

bool publisherPurchase::acquireProductInformationForProducts(const TextList& ids) {
    return Call<bool>("acquireProductInformationForProducts", ListText(ids));
}

void publisherPurchase::startPurchase(const std::string& id, const std::string& details1, const std::string& details2,
    const std::string& details3, const std::optional<Texts>& more) {
    Call("startPurchase", id, details1, details2, details3, ConvertDictionaryOfStringsToJsonString(more));
}

bool publisherPurchase::productInformation(OptionalText& json) const {
    json = Call<OptionalText>("productInformation");
    return true;
}

bool publisherPurchase::productInformation(const std::string& id, OptionalText& json) const {
    json = Call<OptionalText>("productInformation", id);
    return true;
}

void publisherPurchaseAndroid::defineConsumableSKUs(const TextList& ids) {
    Call("defineConsumableSKUs", ListText(ids));
}

void publisherPurchaseAndroid::restorePurchase(const std::vector<std::string>& ids) {
    for (auto& id : ids)
        restorePurchase(id);
}

std::optional<Texts> publisherPurchaseAndroid::productInformation(const std::string& id) const {
    return ConvertJsonToDictionary(Call<OptionalText>("productInformation", id));
}

std::optional<Texts> publisherPurchaseAndroid::productInformation() const {
    return ConvertJsonToDictionary(Call<OptionalText>("productInformation"));
}

std::optional<Json> publisherPurchaseAndroid::getVolatileInventory() const {
    return ConvertJsonToNestedDictionary(Call<OptionalText>("getVolatileInventory"));
}

}
