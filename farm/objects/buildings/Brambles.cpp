#include "farm/objects/buildings/Brambles.h"
#include "farm/objects/buildings/BuildingView.h"
#include "farm/world/terrain/Polygon.h"
#include "ui/elements/ViewHelpers.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void Brambles::OnAwake() {
    if (points.size() < 3 || figures.empty())
        return;
    auto border = Polygon::Curve(points, true);
    border.push_back(border.front());
    float length = 0;
    for (std::size_t i = 1; i < border.size(); ++i)
        length += glm::distance(border[i - 1], border[i]);
    const int count = std::max(3, int(std::lround(length / distance)));
    const float step = length / float(count);
    float walked = 0, next = 0;
    for (std::size_t i = 1; i < border.size() && int(pieces.size()) < count; ++i) {
        const float part = glm::distance(border[i - 1], border[i]);
        for (; next <= walked + part && int(pieces.size()) < count; next += step) {
            const auto at = glm::mix(border[i - 1], border[i], part > 0 ? (next - walked) / part : 0);
            auto* piece = InstantiateContainer(&object(), "Hedge");
            piece->SetLocalPosition({at.x, 0, at.y});
            piece->SetLocalScale({pieces.size() % 3 == 1 ? -1.0f : 1.0f, 1, 1});
            piece->AddComponent<LookAtCamera>();
            auto* figure = piece->AddComponent<Figure>();
            figure->color = color;
            figure->Show(figures[pieces.size() % figures.size()]);
            pieces.push_back({piece, piece->localScale(), 0});
        }
        walked += part;
    }
    if (auto* thicket = object().FindChild("Thicket"))
        for (auto& thing : thicket->children())
            pieces.push_back({thing.get(), thing->localScale(), 0});
    // The viewer looks towards lower x and z.
    auto depth = [&](auto& piece) {
        const auto at = object().ToLocal(piece.thing->WorldPosition());
        return at.x * 0.57f + at.z * 0.82f;
    };
    std::vector<std::size_t> order(pieces.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = i;
    std::ranges::stable_sort(order, [&](auto a, auto b) { return depth(pieces[a]) > depth(pieces[b]); });
    for (std::size_t i = 0; i < order.size(); ++i)
        pieces[order[i]].turn = float(i) / float(order.size());
}

void Brambles::OnLateUpdate() {
    if (gone == shownGone && shaken == shownShaken)
        return;
    shownGone = gone;
    shownShaken = shaken;
    constexpr float share = 0.35f;  // of the whole time that each piece takes
    for (auto& [thing, scale, turn] : pieces) {
        const float t = std::clamp((gone - turn * (1 - share)) / share, 0.0f, 1.0f);
        // It swells a little before it shrinks.
        thing->SetLocalScale(scale * (t < 0.3f ? 1 + t * 0.4f : std::max(0.0f, 1.12f * (1 - (t - 0.3f) / 0.7f))));
        thing->SetActive(t < 1);
        if (auto* figure = thing->GetComponent<Figure>()) {
            figure->pose.stretch = 1 + 0.07f * shaken * std::sin(turn * 40);
            figure->pose.lean = 3 * shaken * std::cos(turn * 40);
        }
    }
}

void PriceSign::OnStart() {
    if (auto* building = object().GetComponentInParent<BuildingView>())
        text->text = std::to_string(settings->GetFarmArea(building->Area()).UnlockPrice);
}

}
