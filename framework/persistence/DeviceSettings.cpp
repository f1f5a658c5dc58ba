#include "framework/persistence/DeviceSettings.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"

namespace Lodestar {

DeviceSettings& DeviceSettings::Of(Engine::World& world) {
    if (auto found = world.FindService<DeviceSettings>())
        return *found;
    auto& settings = world.AddService(std::make_unique<DeviceSettings>());
    if (world.dataFolder.empty())
        return settings;
    settings.path = world.dataFolder + "/device.json";
    if (auto text = ReadFile(settings.path))
        try {
            settings.texts = Engine::FromJson<std::map<std::string, std::string>>(*text);
        } catch (const JsonError& error) {
            Log::Warning(std::string("What was chosen for this device can't be read: ") + error.what());
        }
    return settings;
}

bool DeviceSettings::Read(const std::string& key, const Engine::Type& type, void* value) const {
    auto found = texts.find(key);
    if (found == texts.end())
        return false;
    try {
        Engine::ReadJson(type, value, found->second);
        return true;
    } catch (const JsonError& error) {
        Log::Warning(path + ", " + key + ": " + error.what());
        return false;
    }
}

void DeviceSettings::Write(const std::string& key, std::string text) {
    auto& kept = texts[key];
    if (kept == text)
        return;
    kept = std::move(text);
    std::string error;
    if (!path.empty() && !WriteFile(path, Engine::ToJson(texts), &error))
        Log::Warning("What is chosen for this device can't be kept: " + error);
}

}
