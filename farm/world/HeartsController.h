#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/DateTime.h"
#include "framework/core/SagaInfo.h"
#include "framework/link/Time.h"
#include "framework/persistence/DataController.h"
#include "services/Notifications.h"

namespace Bramblewick::Farm {

class HeartsSpawnTimetable : public BaseSettingsAsset {
public:
    std::vector<std::string> timetable;  // times of day: "08:00"
    std::int32_t heartsCount = 0, unlockLevel = 0, localNotificationInterval = 0;
    REFLECT(timetable, heartsCount, unlockLevel, localNotificationInterval)
    std::vector<int> Get() const;  // in minutes since midnight; what is no time is passed over
    int GetLocalNotificationInterval() const { return localNotificationInterval; }
};

struct CheckpointState {
    std::vector<std::string> timeList;  // of today, that have been counted
    DateTime lastSavedTime;
    REFLECT(timeList, lastSavedTime)
};

class HeartsGenerator {
public:
    virtual int GetGeneratedHearts() = 0;  // since the last question; however many times have passed, one portion

protected:
    ~HeartsGenerator() = default;
};

// At certain times of the day there are hearts for grown animals. Nobody asks for them yet.
class HeartsController : public DataController<CheckpointState>,
                         public HeartsGenerator,
                         public NotificationInfoService {
public:
    const char* componentName() const override { return "heartsGenerator"; }
    int GetGeneratedHearts() override;
    std::vector<NotificationInfo> GetNotificationsInfo() override { return {}; }
    void HandleNotification(const std::string&) override {}
    bool Available() const { return saga->ProceedLevel() >= settings->unlockLevel; }

protected:
    void Init() override {}

private:
    Dependency<HeartsSpawnTimetable> settings{this};
    Dependency<SagaInfo> saga{this};
    Dependency<Time> time{this};
};

}
