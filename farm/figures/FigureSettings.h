#pragma once
#include "engine/base/Math.h"
#include "framework/core/BaseSettingsAsset.h"
#include <map>

namespace Bramblewick::Farm {

// How animals, buildings and trees are put together from their pictures. "Graphics/Figures" is written by
// assets/art/farm/build. Lengths are farm units from the parent's pivot, y up; a figure's own is its foot on the
// ground.
class FigureSettings : public BaseSettingsAsset {
public:
    struct Part {
        std::string name;  // "" of a figure that is one picture
        std::string parent;
        Engine::Vec2 at{0, 0};
        std::vector<std::string>
            layers;           // over one another, each in the coat's colour for it; "own" and none: untinted
        bool hidden = false;  // until a pose asks for it
        REFLECT(name, parent, at, layers, hidden)
    };
    struct Slot {  // where things are worn, and food arrives
        std::string part;
        Engine::Vec2 at{0, 0};
        float size = 1;
        std::string under;  // the part that covers what is worn here
        REFLECT(part, at, size, under)
    };
    struct Figure {
        std::string name;         // "cow_grown", "barn_0", "fir"
        std::string atlas;        // with the sprites NAME_PART and NAME_PART_LAYER
        std::vector<Part> parts;  // from back to front
        std::map<std::string, Slot> slots;
        REFLECT(name, atlas, parts, slots)
        const Part* Find(std::string_view part) const;
    };
    using Colors = std::map<std::string, Engine::Color>;
    struct Look {
        Colors colors;       // by layer; a layer without one isn't drawn
        Colors baby, young;  // in place of some of them
        REFLECT(colors, baby, young)
    };

    std::map<std::string, std::string> wear;  // thing -> slot
    std::map<std::string, float> enlarged;    // soft layers are stored smaller, and drawn so much larger
    std::map<std::string, Look> looks;        // by the animal's type: "Cow_Black"
    std::vector<Figure> figures;
    REFLECT(wear, enlarged, looks, figures)

    const Figure* Find(std::string_view figure) const;
    Colors ColorsOf(const std::string& look, std::string_view figure) const;
};

}
