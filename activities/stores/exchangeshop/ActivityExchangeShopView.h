/*
 * Declares the page around one activity: mActivity is const, so it is set while the page is
 * constructed and stays the same for the page's whole life.
 */
#pragma once
// The page of the exchange shop: a tab for each of its lists.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class IconNumberButton;

namespace ExchangeShop {

class ActivityExchangeShop;
struct ActivityExchangeShopItemModel;

class ActivityExchangeShopView : public UIItem {
public:
    ActivityExchangeShopView();

private:
    // ItemsTab is 0 and HeroesTab is 1. The order matters wherever a plain tab index, such as the
    // one OnTabChanged gets, is compared with these values.
    enum Tab { ItemsTab, HeroesTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshBottomNode();
    void ShowNextFreeRefresh();
    void OnTabChanged(int32_t index);
    void OnClickExchange(const Ref<ActivityExchangeShopItemModel>& row);
    void OnClickRefresh();
    void AskToExchangeAll();
    void ExchangeAll(const std::string& question);  // `question`: what he has agreed to

    const Ref<ActivityExchangeShop> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<Node> mPointPart, mRefreshHint;
    Ref<StyledText> mPoints, mExchangedToday;
    Ref<StyledTabView> mTabs;
    Ref<TableView> mOffers;
    Ref<CountdownLabel> mRefreshTimeLeft;
    Ref<IconNumberButton> mRefreshButton;
    Ref<StyledButton> mFreeRefreshButton;
    Ref<Node> mRedDot;
};

}  // namespace ExchangeShop
