/*
 * Shows the book as rows built from the settings and from the seen and new types handed over in
 * Data. Initialize builds them with the old counts, and Showed then scrolls to the first row with
 * news and lets the bars grow to the new counts. currentItems joins the two steps: it keeps each
 * row's view and counts in the order of the rows, so an index in it is also a place in the list.
 */
#include "farm/view/ui/AnimalCollectionWindow.h"
#include "farm/care/WishesSequence.h"
#include "text/TextInitializer.h"
#include "triggers/TriggerSystem.h"
#include "ui/Bubble.h"
#include "ui/elements/BarFill.h"
#include "ui/elements/Indicators.h"

namespace Bramblewick::Farm::AnimalCollection {

using namespace Engine;
using Info::AnimalArchetype;

// ---- one kind ----
void AnimalCollectionWindowItem::SetupAbility(
    const std::string& nameKey, const std::string& descriptionKey, const SpriteRef& picture) {
    abilityName->Show(nameKey);
    abilityDesc->Show(descriptionKey);
    abilityIcon->sprite = picture;
}

// Call it once on a fresh row: sizes are multiplied in place, and the added buttons aren't kept in
// animalIcons. The template needs at least one button to copy.
void AnimalCollectionWindowItem::SetupAnimals(const std::vector<Entry>& entries) {
    std::vector<Button*> icons;
    for (auto& icon : animalIcons)
        icons.push_back(icon.get());
    // More colours than the template has places for stand closer together.
    const auto places = std::max(icons.size(), entries.size());
    // Three buttons and four entries give four places and a factor of 0.75, with centres at 0.125,
    // 0.375, 0.625 and 0.875. With fewer entries than buttons the factor is 1 and the spare ones
    // are hidden.
    const float closer = float(icons.size()) / float(places);
    // Copies are made before the loop below shrinks anything, so each is scaled just once.
    while (icons.size() < places)
        icons.push_back(Instantiate<Button>(&icons.back()->object(), icons.back()->object().parent()));
    for (std::size_t i = 0; i < icons.size(); ++i) {
        auto& button = *icons[i];
        button.object().SetActive(i < entries.size());
        if (i >= entries.size())
            continue;
        auto& rect = *button.object().rect();
        rect.anchorMin.x = rect.anchorMax.x = (float(i) + 0.5f) / float(places);
        rect.sizeDelta *= closer;
        auto& image = *button.GetComponent<Image>();
        image.sprite = button.normalSprite = entries[i].picture;
        image.saturation = entries[i].owned ? 1 : 0;
        image.color.a = entries[i].owned ? 1 : 0.55f;
        button.interactable = !entries[i].owned;
        button.onClick.Remove(this);
        button.onClick.Add(this, [this, &button] { MissingClicked(button.object()); });
    }
}

// The bar ends between the pictures of those that have grown up and the next.
float AnimalCollectionWindowItem::GetProgress(int current, int max) {
    // With a max of 5 the counts 0 to 5 give 0, 0.144, 0.4, 0.59, 0.78 and 1. The check for full
    // comes first, so a max of 0 gives a full bar.
    return current >= max ? 1 : current <= 0 ? 0 : current == 1 ? 0.144f : 0.4f + 0.19f * float(current - 2);
}

void AnimalCollectionWindowItem::SetupProgress(int current, int max, std::optional<int> previous) {
    filling.Kill();
    auto fill = [this](float part) { FillBar(*progressBar, part); };
    fill(GetProgress(previous.value_or(current), max));
    // The tween runs between parts of the bar, not counts: from 1 to 2 of 4 it goes from 0.144 to
    // 0.4.
    if (previous)
        filling = Tween::Value(this, GetProgress(*previous, max), GetProgress(current, max), 1, fill)
                      .Eased(Ease::OutCubic)
                      .RealTime();
}

// ---- the book ----
int AnimalCollectionWindow::Data::GetCount(AnimalArchetype kind, const Types& collection) {
    return int(std::ranges::count(collection, kind, &Info::GetArchetype));
}

void AnimalCollectionWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    scroll->onScrolled.Add(this, [this](Vec2) { ShowScrollBar(); });
}

void AnimalCollectionWindow::Initialize(const std::any& given) {
    WindowBehaviour::Initialize(given);
    auto* record = std::any_cast<Data>(&given);
    if (!record)
        return Corrupted();
    data = *record;
    BuildRows();
    scroll->SetNormalizedPosition({0, 1});
    // The jump to the top may wake the scroll bar through onScrolled, so it is hidden afterwards.
    barFade.Kill();
    scrollBar->color.a = 0;
}

void AnimalCollectionWindow::Showed() {
    WindowBehaviour::Showed();
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::animal_collection_window_opened);
    CountUp();
}

void AnimalCollectionWindow::Close(const Callback<>& onClose) {
    popup->Hide();
    WindowBehaviour::Close(onClose);
}

std::vector<const AnimalCollectionGdSettings::Item*> AnimalCollectionWindow::Rows() const {
    using enum AnimalArchetype;
    static constexpr std::array sorted{Pig, Sheep, Chicken, Horse, Cow, Parrot, Duckbill, Turtle, Lemur, Lizard};
    std::vector<const Item*> rows;
    for (auto& item : settings->items)
        if (item.farmId == generalInfo->ActiveFarm())
            rows.push_back(&item);
    // The key is the place in sorted; a kind missing there gets the end and goes last, in the
    // order of the settings.
    std::ranges::stable_sort(rows, {}, [](auto* row) { return std::ranges::find(sorted, row->animalType); });
    return rows;
}

std::vector<AnimalCollectionWindowItem::Entry> AnimalCollectionWindow::Icons(const Item& row) const {
    auto icons = row.animalSprites;
    auto wishes = wishesSequence->GetAnimalWishes(row.animalType);
    std::ranges::stable_sort(icons, {}, [&](auto& icon) {  // in the order in which they come to the farm
        // A type that no wish names gets the number of wishes as its key and so comes last.
        return std::ranges::find(wishes, icon.type, [](auto* wish) { return wish->animal; }) - wishes.begin();
    });
    std::vector<AnimalCollectionWindowItem::Entry> entries;
    for (auto& icon : icons)
        entries.push_back({icon.sprite, std::ranges::find(data->AllAnimals, icon.type) != data->AllAnimals.end()});
    return entries;
}

void AnimalCollectionWindow::BuildRows() {
    for (auto& row : itemRoot->children())
        row->Destroy();
    currentItems.clear();
    for (auto* row : Rows()) {
        auto* view = Instantiate<AnimalCollectionWindowItem>(itemTemplate.get(), itemRoot.get());
        view->object().SetActive(true);
        view->SetupAbility(row->abilityNameKey, row->abilityDescKey, row->abilitySprite);
        view->SetupAnimals(Icons(*row));
        view->MissingClicked.Add(this, [this](SceneObject& icon) {
            popup->Hide();
            popup->CreateBuilder()
                .SetText(Strings::Of(world()).Get(missingKey))
                .SetOwnerTransform(&icon)
                .SetLifetime(popupLifeTime)
                .Show();
        });
        Shown shown{view, data->GetCurrentCount(row->animalType), data->GetPreviousCount(row->animalType),
            Info::GetSubTypesCount(row->animalType)};
        // The old count stands until CountUp, so the growth is seen once the window is open.
        view->SetupProgress(shown.previous, shown.max);
        currentItems.push_back(shown);
    }
    auto marked = std::ranges::find_if(currentItems, [](auto& row) { return row.current != row.previous; });
    if (marked == currentItems.end())
        marked = currentItems.begin();
    if (!currentItems.empty())
        marked->view->object().AddComponent<AnimalCollectionItemTutorialMark>();
}

void AnimalCollectionWindow::CountUp() {
    bool scrolled = false;
    for (std::size_t i = 0; i < currentItems.size(); ++i) {
        auto& row = currentItems[i];
        if (row.current == row.previous)
            continue;
        // Only the first changed row is scrolled to. Of three rows the second gives 1 - 1/2 = 0.5;
        // a single row has nowhere to go and would divide by zero.
        if (!std::exchange(scrolled, true) && currentItems.size() > 1)
            scrolling =
                Tween::Value(this, scroll->NormalizedPosition().y, 1 - float(i) / float(currentItems.size() - 1), 0.5f,
                    [this](float y) { scroll->SetNormalizedPosition({0, y}); })
                    .Eased(Ease::OutCubic)
                    .RealTime();
        // The wait is as long as the scrolling, so the bars fill when the first changed row has
        // come into view. The row is captured by copy, since currentItems may be rebuilt
        // meanwhile.
        Tween::Wait(this, 0.5f).RealTime().OnComplete(row.view, [row] {
            row.view->SetupProgress(row.current, row.max, row.previous);
        });
    }
}

void AnimalCollectionWindow::ShowScrollBar() {
    // Each scroll event starts the sequence anew from the present alpha, so the bar stays while
    // the list moves.
    barFade.Kill();
    barFade = Tween::Sequence(this)
                  .Append(Tween::To(scrollBar.get(), scrollBar->color.a, 1, scrollBarFadeTime))
                  .Interval(scrollBarIdleTime)
                  .Append(Tween::To(scrollBar.get(), scrollBar->color.a, 0, scrollBarFadeTime))
                  .RealTime();
    // The mark stands as far down its track as the list has been moved.
    scrollBar->object().rect()->anchorMin.y = scrollBar->object().rect()->anchorMax.y = scroll->NormalizedPosition().y;
}

std::any AnimalCollectionWindow::ExampleData() const {
    using enum Info::AnimalType;
    // One new sheep: its count goes from 0 to 1, while pigs and chickens stand still.
    return Data({Sheep_White}, {Pig_Orange, Pig_Pink, Chicken_White});
}

}
