#include "events/adventure/AdventureSettings.h"

namespace Bramblewick::Events {

AdventureEventId AdventureSettings::FindSkin(std::string_view name) const {
    auto id = Engine::TypeOf<AdventureEventId>().ValueOfName(name);
    return id && !GetEventSkinName(AdventureEventId(*id)).empty() ? AdventureEventId(*id) : defaultEventId;
}

std::string AdventureSettings::GetEventSkinName(AdventureEventId eventId) const {
    auto skin = std::ranges::find(skinList, eventId, &EventSkin::eventId);
    return skin == skinList.end() ? "" : skin->name;
}

std::vector<RewardItem> AdventureSettings::GetRewardsForStage(int stageIndex) const {
    bool isKnown = stageIndex >= 0 && stageIndex < int(rewardsForStages.size());
    return isKnown ? rewardsForStages[std::size_t(stageIndex)].rewards : std::vector<RewardItem>();
}

int AdventureProgressSettings::MaxLevel() const {
    int count = 0;
    for (auto& stage : stages)
        count += stage.levelCount;
    return count;
}

int AdventureProgressSettings::GetNearestCheckPoint(int level) const {
    int first = 1;
    for (auto& stage : stages) {
        if (level >= first && level < first + stage.levelCount)
            return first;
        first += stage.levelCount;
    }
    return first;
}

int AdventureProgressSettings::GetStageIndex(int level) const {
    int first = 1;
    for (std::size_t i = 0; i < stages.size(); first += stages[i++].levelCount)
        if (level >= first && level < first + stages[i].levelCount)
            return int(i);
    return 0;
}

}
