#pragma once
#include "framework/core/Reference.h"
#include "match3/view/ChipParts.h"

namespace Bramblewick::Match3::View {

class ExtraGoalSettings;

// The picture of a chip that lies on the field until it is collected: the thing that the level's goal asks for.
class ExtraResourceContainerBehaviour : public ContainerBehaviour {
public:
    void Initialize(BaseChip chip, FieldView& field) override;
    COMPONENT(ExtraResourceContainerBehaviour, ContainerBehaviour)
private:
    Reference<ExtraGoalSettings> goals{this};
};

}
