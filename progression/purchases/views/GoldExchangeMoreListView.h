#pragma once
// The whole contents of a pack, with its price. Other windows use it to show the contents of boxes, and rewards.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class GoldExchangeItem;
class PackBadge;

class GoldExchangeMoreListView : public UIAlertBody {
public:
    enum class E_VipBoxState { Lock = 0, WaitOpen = 1, Opened = 2 };

    static Ref<GoldExchangeMoreListView> Open() { return OpenAlert<GoldExchangeMoreListView>(); }

    void ShowIAPListView(const Ref<GoldExchangeItem>& data, bool isShowLimitTime);  // to buy the pack, or to claim it
    void SetVipBoxView(const Ref<GoldExchangeItem>& data, const std::string& title, E_VipBoxState state);
    // `onBuy` takes the place of the usual purchase.
    void ShowOptionalStoreItemList(const Ref<GoldExchangeItem>& data, const std::string& title, Callback<> onBuy);
    void ShowActivityDailySpecialBoxListInfo(const Ref<GoldExchangeItem>& data, bool hasBuy);
    void ShowRewardItemLIst(const ItemPresenterInfoList& rewards, bool isReceived, bool canReceive,
                            Callback<> callback);
    static void ShowNormalItemListInfo(const ItemPresenterInfoList& dataList);  // opens it, without buttons
    void SetCostBtnText(const std::string& text);

private:
    void OnBind(Binder& node) override;
    void ShowPack(const Ref<GoldExchangeItem>& data);
    void ShowButton(const std::string& text, Callback<> onClick);
    void ShowGoldButton(int32_t price);
    void OnClickBuy();
    void OnClickGetPoints();
    void OnClickGold();

    Ref<GoldExchangeItem> mPack;
    Ref<StyledText> mTitle;
    Ref<TableView> mContents;
    Ref<StyledButton> mBuyButton;
    Ref<IconNumberButton> mGoldButton;
    Ref<Node> mOkButton, mTimePart;
    Ref<CountdownLabel> mTimeLeft;
    Ref<PackBadge> mBadge;
    Callback<> mOnBuy;
};
