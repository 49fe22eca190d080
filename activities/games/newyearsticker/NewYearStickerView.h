#pragma once
// The page of the stickers: the book, the market, and the store, if there is one.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class PlayerMarketPanel;

namespace NewYearStickers {

class NewYearStickerActivity;
class NewYearStickerBookPanel;
class NewYearStickerStorePanel;

class NewYearStickerView : public UIItem {
public:
    NewYearStickerView();

private:
    enum Tab { BookTab, TradeTab, StoreTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnReset() override;
    void OnTabChanged(int32_t index);

    const Ref<NewYearStickerActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<NewYearStickerBookPanel> mBook;
    Ref<PlayerMarketPanel> mTrade;
    Ref<NewYearStickerStorePanel> mStore;
};

}  // namespace NewYearStickers
