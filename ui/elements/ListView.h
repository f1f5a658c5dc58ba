#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Check.h"
#include <any>

namespace Bramblewick {

// One row of a list, with its parts by key:  row.GetElement<Text>("name").SetText(friend.name);
class ListElement : public Engine::Component {
public:
    struct ElementInfo {
        std::string key;
        Engine::Link<Engine::SceneObject> value;
        REFLECT(key, value)
    };
    // CheckingException when the row has no such part, or the part no such component.
    template <class T> T& GetElement(std::string_view key) const {
        return *static_cast<T*>(FindElement(key, &Engine::typeId<T>));
    }
    COMPONENT(ListElement, Engine::Component)
    REFLECT(elements)
private:
    void* FindElement(std::string_view key, Engine::Key type) const;
    std::vector<ElementInfo> elements;
};

// Shows values in rows made from a template; rows that are too many wait switched off. A LayoutGroup on the
// content places them. The content's pivot is at its left, or upper, end.
//     list->SetFillAction<Friend>([](const Friend& f, ListElement& row) { ... });
//     list->SetValues(friends);
class ListView : public BaseBehaviour {
public:
    enum class ListType { Vertical, Horizontal };

    template <class T> void SetFillAction(std::function<void(const T&, ListElement&)> fill) {
        if (!fill)
            return;
        FillAction = [fill = std::move(fill)](
                         const std::any& value, ListElement& row) { fill(std::any_cast<const T&>(value), row); };
        Invalidate();
    }
    template <class T> void SetValues(const std::vector<T>& all) {
        values.assign(all.begin(), all.end());
        Invalidate();
    }
    void Invalidate();  // fills all rows again
    const std::vector<std::any>& Values() const { return values; }
    const std::vector<ListElement*>& Views() const { return views; }
    Engine::Vec3 StartPosition{0};  // of the content in the list, before anybody has scrolled

    // ---- horizontal lists ----
    void SetSelection(int position, bool instant);  // from 1, to the middle where possible
    void Step(float delta, float time);
    Engine::Vec3 GetLeftPosition() const;  // in the world: the content's place less its width, as the content sees it

    COMPONENT(ListView, BaseBehaviour)
    REFLECT(content, element, listType)
protected:
    void OnStart() override;

private:
    float RowWidth() const { return element->rect()->sizeDelta.x; }
    Engine::Link<Engine::SceneObject> content{this}, element{this};  // element: a row to copy, switched off
    ListType listType = ListType::Vertical;
    Engine::Self<Engine::ScrollView> scrollRect{this};
    std::function<void(const std::any&, ListElement&)> FillAction;
    std::vector<std::any> values;
    std::vector<ListElement*> views;  // they go with the content
};
ENUM(ListView::ListType, Vertical, Horizontal)

}
