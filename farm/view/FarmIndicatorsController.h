#pragma once
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {

// Switches what floats over the animals, for all of them at once.
class FarmIndicatorsController : public BaseBehaviour,
                                 public FarmViewIndicatorsHandler,
                                 public FarmViewActivatedBehaviour {
public:
    std::string ZoomlightKey = "zoomlight";  // the effect around the selected one
    void SetAnimalBubblesEnabled(bool enabled) override;
    void SetAnimalPopupsEnabled(bool enabled) override { SetAnimalBubblesEnabled(enabled); }
    void SetAnimalReadyIndicatorEnabled(bool enabled) override;
    void SetVisibleNameAnimalsForPhoto(bool visible) override;
    void SetAnimalBubblesVisible(bool visible) override;
    void UpdateAnimalIndicators() override;
    void UpdateWishIndicators() override;
    void HideNewAnimalPopup() override;
    void HideWishIndicators() override;
    void Activate() override { BuildUp(); }
    COMPONENT(FarmIndicatorsController, BaseBehaviour, FarmViewIndicatorsHandler, FarmViewActivatedBehaviour)
    REFLECT(ZoomlightKey)
private:
    Reference<FarmViewAnimalsHandler> animals{this};
};

}
