#include "match3/model/Match3Settings.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include <charconv>
#include <stdexcept>

namespace Bramblewick::Match3 {

std::unique_ptr<const Match3Assets> Match3Assets::Read(const std::string& resources) {
    auto assets = std::make_unique<Match3Assets>();
    auto read = [&](const std::string& path, const Engine::Type& type, void* into) {
        if (auto text = Engine::ReadFile(resources + path))
            Engine::ReadJson(type, into, *text, {.strict = true, .source = path});
    };
    read("/GameDesign/Match3Settings.json", Engine::TypeOf<Match3Assets>(), assets.get());
    read("/View/AnimationDurationSettings.json", Engine::TypeOf<AnimationDurationSettings>(), &assets->durations);
    assets->durations.Check();
    return assets;
}

BoosterType Match3Settings::GetHelpWindowBooster(int level, int lives, int failCount) const {
    if (lives < helpWindowMinLives || lives > helpWindowMaxLives || failCount < helpWindowMinFailCount ||
        failCount > helpWindowMaxFailCount)
        return BoosterType::None;
    for (auto& r : helpWindowBoosters)
        if (r.level == level)
            return r.booster;
    return BoosterType::None;
}

DifficultyLevel DifficultyConfiguration::GetDifficultyLevel(bool inAdventure, int level, std::string_view group) const {
    auto* data = &defaultFarmData;
    int number = 0;
    auto [end, error] = std::from_chars(group.data(), group.data() + group.size(), number);
    if (inAdventure)
        data = &adventureData;
    else if (group == "offline")
        data = &offlineGroupData;
    else if (error == std::errc() && end == group.data() + group.size())
        data = number == 1 ? &firstGroupData : number == 2 ? &secondGroupData : data;
    for (auto& d : *data)
        if (d.Level == level)
            return d.Difficulty;
    return DifficultyLevel::Normal;
}

std::vector<PositionMechanic> PositionMechanicContainer::Usual() {
    std::vector<PositionMechanic> all;
    for (int m = 0; m <= int(PositionMechanic::HiddenObjects); ++m)
        all.push_back(PositionMechanic(m));
    return all;
}

std::vector<ChipToBonusMap::Entry> ChipToBonusMap::Usual() {
    using enum ChipBonusType;
    std::vector<Entry> all;
    for (auto c : simpleChipTypes)
        all.push_back({c, {None, BoxWithSeekers, MoveTrigger, Bottle}});
    all.push_back({ChipType::Secateurs, {None}});
    all.push_back({ChipType::HorseShoe, {None}});
    all.push_back({ChipType::Colorless, {Horizontal, Vertical, AOEStage1, Seeker}});
    all.push_back({ChipType::ColorBomb, {ColorBomb}});
    for (auto c : {ChipType::DropItem, ChipType::MovingBox, ChipType::MovingBox2, ChipType::Honey,
             ChipType::FieldResource, ChipType::Move1, ChipType::Move2, ChipType::Move3, ChipType::Move5,
             ChipType::CheapCoin, ChipType::ExpensiveCoin})
        all.push_back({c, {None}});
    return all;
}
const ChipToBonusMap::Entry& ChipToBonusMap::Find(ChipType chip) const {
    for (auto& e : entries)
        if (e.chipType == chip && !e.bonusTypes.empty())
            return e;
    throw std::runtime_error("ChipToBonusMap has no bonus for " + Engine::ToText(chip));
}
bool ChipToBonusMap::ChipTypeHasBonus(ChipType chip, ChipBonusType bonus) const {
    auto& list = Find(chip).bonusTypes;
    return std::find(list.begin(), list.end(), bonus) != list.end();
}
ChipBonusType ChipToBonusMap::GetDefaultBonus(ChipType chip) const { return Find(chip).bonusTypes[0]; }

std::vector<ExplosionMechanicConfiguration::BonusEntry> ExplosionMechanicConfiguration::UsualBonuses() {
    using B = ChipBonusType;
    using E = ExplosionPattern;
    return {{B::Horizontal, E::Horizontal}, {B::Vertical, E::Vertical}, {B::AOEStage1, E::AOEStage1},
        {B::AOEStage2, E::AOEStage2}, {B::AOEComboStage2, E::AOEComboStage2}, {B::ColorBomb, E::ColorBomb},
        {B::Seeker, E::Seeker}, {B::BoxWithSeekers, E::BoxWithSeekers}, {B::Bottle, E::ColorBottle}};
}
std::vector<ExplosionMechanicConfiguration::CombinationEntry> ExplosionMechanicConfiguration::UsualCombos() {
    using B = ChipBonusType;
    using E = ExplosionPattern;
    std::vector<CombinationEntry> all;
    auto add = [&](B a, B b, E e) { all.push_back({{a, b}, e}); };
    add(B::Horizontal, B::Horizontal, E::TwoLines);
    add(B::Horizontal, B::Vertical, E::TwoLines);
    add(B::Vertical, B::Vertical, E::TwoLines);
    B areas[] = {B::AOEStage1, B::AOEStage2, B::AOEComboStage2};
    add(B::Horizontal, B::AOEStage1, E::LineAndBomb);
    add(B::Vertical, B::AOEStage1, E::LineAndBomb);
    for (int i = 0; i < 3; ++i)
        for (int j = i; j < 3; ++j)
            add(areas[i], areas[j], E::TwoBombs);
    for (B line : {B::Horizontal, B::Vertical})
        for (B area : {B::AOEStage2, B::AOEComboStage2})
            add(line, area, E::TwoLines);
    add(B::ColorBomb, B::None, E::ColorBombAndNotBonus);
    add(B::ColorBomb, B::ColorBomb, E::TwoColorBombs);
    for (B b :
        {B::Horizontal, B::Vertical, B::AOEStage1, B::AOEStage2, B::AOEComboStage2, B::Seeker, B::BoxWithSeekers})
        add(B::ColorBomb, b, E::ColorBombAndBonus);
    for (B b : {B::Horizontal, B::Vertical, B::AOEStage1})
        add(B::Seeker, b, E::SeekerWithBonus);
    for (B b : {B::AOEStage2, B::AOEComboStage2})
        add(B::Seeker, b, E::TwoSeekers);
    add(B::Seeker, B::Seeker, E::TwoSeekers);
    return all;
}

bool LogSettings::CanLogMod(std::string_view typeName) const {
    if (enabled)
        for (auto& t : types)
            if (t.typeName == typeName)
                return t.enabled;
    return false;
}

std::string LogSettings::Format(std::string_view key, const std::string& a, const std::string& b) const {
    for (auto& e : entries) {
        if (e.key != key)
            continue;
        auto text = e.format;
        for (auto& [mark, value] : {std::pair<const char*, const std::string&>{"{0}", a}, {"{1}", b}})
            if (auto at = text.find(mark); at != text.npos)
                text.replace(at, 3, value);
        return text;
    }
    return {};
}

}
