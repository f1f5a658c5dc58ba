/*
 * Compares the tables that describe farm animals with what the farm's shop offers. Faults goes
 * through the offered animals, looks each one up in the other tables and finally compares their
 * number with the places on the land. It changes nothing and returns one text for each gap;
 * OnInjected has these logged once the core has started.
 */
#include "farm/view/billboard/AnimalTables.h"
#include "content/AssetLookup.h"
#include "engine/assets/Assets.h"
#include "farm/care/WishesSequence.h"
#include "farm/care/WishSettings.h"
#include "farm/figures/FigureSettings.h"
#include "farm/view/ui/AnimalCollectionSettings.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/FarmSettings.h"
#include "framework/core/Log.h"
#include "text/Strings.h"

namespace Bramblewick::Farm::Shop {

void AnimalTables::OnInjected() {
    core->onStartComplete.Add(this, [this] {
        for (auto& fault : Faults())
            Log::Error(fault);
    });
}

std::vector<std::string> AnimalTables::Faults() const {
    std::vector<std::string> faults;
    // May be null. The picture check below then passes instead of reporting every sprite.
    auto* assets = world().FindService<Engine::Assets>();
    // Gathers the types from the icons of all rows. If the book can't be loaded, the set stays
    // empty and each offered animal is reported as lacking.
    std::set<Info::AnimalType> inBook;
    if (auto book = AssetLookup::Of(world()).ResourceLoad<AnimalCollection::AnimalCollectionGdSettings>(
            "GameDesign/AnimalCollectionGdSettings"))
        for (auto& row : book->items)
            for (auto& icon : row.animalSprites)
                inBook.insert(icon.type);
    const auto offered = shop->GetAnimals("Farm");
    for (auto& animal : offered) {
        const auto name = Engine::ToText(animal.Type);
        // Notes a fault and goes on, so an animal that is absent from three tables yields three
        // lines in one run.
        auto expect = [&](bool holds, const std::string& otherwise) {
            if (!holds)
                faults.push_back("GameDesign/FarmShop.json offers " + name + ", but " + otherwise);
        };
        expect(std::ranges::count(animals->animals, animal.Type, &Settings::FarmAnimalSettings::AnimalData::type),
            "Graphics/FarmAnimals.json doesn't have it");
        // Looks are found by the type's name as text, not by its enum value, so the spelling has
        // to match.
        expect(figures->looks.contains(name), "Graphics/Figures.json has no look for it");
        expect(!assets || assets->HasSprite(animal.ShopSprite), "there is no picture " + animal.ShopSprite);
        expect(!wishes->GetAnimalWishes(animal.Type).empty(), "Wishes/WishesSequence.json has no wishes for it");
        expect(std::ranges::count(wishSettings->wishSettings, animal.Type, &Wishes::WishSettings::Item::animalType),
            "Wishes/WishesSettings.json doesn't have it");
        expect(inBook.contains(animal.Type), "GameDesign/AnimalCollectionGdSettings.json doesn't have it");
        for (auto* ending : {"", "_billboard_stage_0", "_billboard_stage_1", "_billboard_stage_2"})
            expect(Strings::Of(world()).Has(animal.NameKey + ending), "strings.tsv lacks " + animal.NameKey + ending);
    }
    std::size_t places = 0;
    // Adds up the places of the first farm only. Areas for 3 and 4 animals take 7; with 8 on
    // offer, or with 6, the numbers differ and a fault is noted.
    for (auto& area : farm->farms.at(0).areas)
        places += std::size_t(area.animalCount);
    if (places != offered.size())
        faults.push_back(
            Log::Format("GameDesign/FarmShop.json offers {0} animals, but the lands in GameDesign/Farm.json "
                        "take {1}: mend an animalCount there",
                offered.size(), places));
    return faults;
}

}
