#pragma once
// Every boost that acts on the player, on three tabs: his own, his alliance's, the battlefield's.

#include "ui/bars/UIActionBarBaseView.h"

class BuffEntranceView : public UIActionBarBaseView {
public:
    enum { INDEX_TABTYPE_HQ_BUFF = 0, INDEX_TABTYPE_ALLIANCE_BUFF, INDEX_TABTYPE_BATTLEFIELD_BUFF };

    static Ref<BuffEntranceView> Open(bool isFullScreen = true);
    void ShowView(int32_t index);  // opens the alliance's tab even if he has no alliance

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    Ref<UIItem> MakePage(int32_t tab);

    Ref<StyledTabView> mTabs;
    Ref<Node> mPagePlace;
    Ref<UIItem> mPages[3];  // each is made when it is first shown
};
