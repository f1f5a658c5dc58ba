#pragma once
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// Brings atlases into video memory soon after a scene has come, so that no window waits for its pictures: decodes
// them in the background, then draws a speck of each.
class PicturesAhead : public BaseBehaviour {
public:
    std::vector<std::string> atlases;
    COMPONENT(PicturesAhead, BaseBehaviour)
    REFLECT(atlases)
protected:
    void OnStart() override;
    void OnUpdate() override;
};

}
