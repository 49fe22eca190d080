#pragma once
// An alert that explains something: a title over a text, or over an item of the caller's. It has no buttons.

#include "ui/core/UIObject.h"

class StyledText;

class UITitleAlertView : public UIItem {
public:
    void ShowDescString(const std::string& title, const std::string& desc);
    // Each call adds an item, for the caller to fill.
    template <class VIEW_Item>
    Ref<VIEW_Item> ShowContent(const std::string& title) {
        Ref<VIEW_Item> item = Make<VIEW_Item>();
        HostItem(title, item);
        return item;
    }

protected:
    void OnBind(Binder& node) override;

private:
    void ShowTitle(const std::string& title, bool withDescription);
    void HostItem(const std::string& title, Ref<UIItem> item);

    Ref<Node> mCenter;
    Ref<StyledText> mTitle, mText;
};
