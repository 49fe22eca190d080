#pragma once
// A full screen of pages behind tabs. A page is made at its first visit, and is only hidden from then on.

#include "ui/bars/UIActionBarBaseView.h"

class AfTabbedView : public UIActionBarBaseView {
public:
    struct Page {
        const char* TitleKey;
        Ref<UIItem> (*Create)();
    };
    template <class View>
    static Ref<UIItem> NewPage() {
        return Make<View>();
    }

    template <class Tab>
    void ShowView(Tab tab) {
        Select(static_cast<int32_t>(tab));
    }

protected:
    AfTabbedView(const char* titleKey, std::vector<Page> pages);
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCreateProvider() override;

    Ref<StyledTabView> mTabs;

private:
    void Select(int32_t index);
    void OnTopTabChange(int32_t index);

    const char* mTitleKey;
    std::vector<Page> mPages;
    RefList<UIItem> mOpenedPages;
    Ref<Node> mCenterContent;
};
