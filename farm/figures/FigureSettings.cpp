/*
 * Looks up parts, figures and colours by name; an unknown name gives null or, for colours, an
 * empty map.
 */
#include "farm/figures/FigureSettings.h"
#include <algorithm>

namespace Bramblewick::Farm {

const FigureSettings::Part* FigureSettings::Figure::Find(std::string_view part) const {
    auto found = std::ranges::find(parts, part, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

const FigureSettings::Figure* FigureSettings::Find(std::string_view figure) const {
    auto found = std::ranges::find(figures, figure, &Figure::name);
    return found == figures.end() ? nullptr : &*found;
}

FigureSettings::Colors FigureSettings::ColorsOf(const std::string& look, std::string_view figure) const {
    auto found = looks.find(look);
    if (found == looks.end())
        return {};
    Colors colors;
    if (figure.ends_with("_baby"))
        colors = found->second.baby;
    else if (figure.ends_with("_young"))
        colors = found->second.young;
    // insert keeps entries that are there already, so a baby's own colour for a layer wins and the
    // general colours only fill the gaps.
    colors.insert(found->second.colors.begin(), found->second.colors.end());
    return colors;
}

}
