#include "farm/care/WishSettings.h"
#include "content/AssetLookup.h"
#include "framework/core/Log.h"

namespace Bramblewick::Wishes {

int AnimalWishSettings::AdditionalData::AsInt() const {
    if (type == AdditionalDataType::Float)
        return int(floatValue);
    return type == AdditionalDataType::Int ? intValue : 0;
}

float AnimalWishSettings::AdditionalData::AsFloat() const {
    if (type == AdditionalDataType::Float)
        return floatValue;
    return type == AdditionalDataType::Int ? float(intValue) : 0;
}

std::string AnimalWishSettings::AdditionalData::AsString() const {
    if (type == AdditionalDataType::Int)
        return std::to_string(intValue);
    if (type == AdditionalDataType::String)
        return stringValue;
    auto text = Engine::ToJson(floatValue);  // 2 is written as 2.0 there
    return text.ends_with(".0") ? text.substr(0, text.size() - 2) : text;
}

const AnimalWishSettings::AdditionalData* AnimalWishSettings::WishData::GetAdditionalData(std::string_view key) const {
    auto found = std::ranges::find(additionalData, key, &AdditionalData::key);
    return found == additionalData.end() ? nullptr : &*found;
}

const AnimalWishSettings::WishData* AnimalWishSettings::GetWishData(Resource resource) const {
    auto found = std::ranges::find(wishes, resource, &WishData::resource);
    return found == wishes.end() ? nullptr : &*found;
}

const AnimalWishSettings::WishData* WishSettings::GetResourceWish(
    Farm::Info::AnimalType type, Resource resource) const {
    auto item = std::ranges::find(wishSettings, type, &Item::animalType);
    if (item == wishSettings.end())
        return nullptr;
    auto& settings = loaded[item->wishSettings];
    if (!settings)
        settings = AssetLookup::Of(world()).ResourceLoad<AnimalWishSettings>(item->wishSettings, "farm/base_db");
    if (!settings)
        Log::Warning("There are no wish settings {0}", item->wishSettings);
    return settings ? settings->GetWishData(resource) : nullptr;
}

}
