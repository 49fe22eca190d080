#pragma once
// Buys with gold what is missing for an action. The feature opens the dialog, adds a row for each thing, and shows it:
//
//   auto dialog = OpenAlert<ConfirmDialog>();
//   dialog->AddResource(EnumWorldResourceType::Wood, 500);
//   dialog->ShowView(Lang::GetString("..."), Lang::GetString("..."), {this, &TrainView::Train});

#include "ui/core/UIObject.h"

enum class EnumWorldResourceType;
class IconNumberButton;
class ItemInfo;
class StyledText;
class UIHotImage;

// One thing that is missing.
class IConfirmDialogGoldBuyAdapter {
public:
    virtual ~IConfirmDialogGoldBuyAdapter() = default;
    virtual std::string GetLackIconName() = 0;   // of a hot image or sprite
    virtual std::string GetLackNumString() = 0;  // ready to show
    virtual int32_t GetGoldNum() = 0;            // that buys it
};

class ConfirmDialogLackCell : public UIItem {
public:
    void SetImage(const std::string& iconName);
    void SetLackNumText(const std::string& numText);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mLack;
};

class ConfirmDialog : public UIItem {
public:
    static bool CanPay(int64_t gold);  // the player has as much

    void AddResource(EnumWorldResourceType resourceType, int64_t lackNum);  // one that he can buy with gold
    void AddItem(IConfirmDialogGoldBuyAdapter& adapter);
    void AddItem(const ItemInfo& itemInfo, int32_t count);  // at the price of the store
    // The callback runs when the player can pay; else he is asked to get more gold. A gold count of the caller's own is
    // only shown.
    void ShowView(const std::string& desc, const std::string& buttonText, Callback<> callback);
    void ShowView(const std::string& desc, const std::string& buttonText, int32_t goldCount, Callback<> callback);
    void ShowView(const std::string& desc, int32_t goldCount, Callback<> callback);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void AddCell(const std::string& icon, const std::string& lack, int64_t gold);
    Ref<ConfirmDialogLackCell> MakeCell();
    void OnPay();

    Ref<StyledText> mTip;
    Ref<Node> mFirstRow, mSecondRow;
    Ref<IconNumberButton> mOkButton;
    int64_t mNeedGold = 0;
    Callback<> mOnConfirmed;
};

// A titled message with a place for an icon and, once a price is set, a button that buys: more room, for example.
class CommonBuyItemSpaceView : public UIItem {
public:
    // With an icon on the background of its quality. Empty texts mean the lowest quality, and "Buy".
    static Ref<CommonBuyItemSpaceView> CreateBuyItemSpaceSlotIconAlert(
        const std::string& title, const std::string& content, const std::string& numText, const std::string& iconStr,
        Callback<> clickAction, const std::string& qualityStr = "", const std::string& btnText = "");
    void ShowView(const std::string& title, const std::string& content);
    void ShowView(const std::string& title, const std::string& content, const std::string& btnText,
                  const std::string& numText, Callback<> clickCallBack);
    void SetIconButton(const std::string& btnText, const std::string& numText);  // always with gold
    Ptr<Node> IconNode() const {                                                 // shows it, as the caller will fill it
        mIconPlace->SetActive(true);
        return mIconPlace;
    }
    Ptr<Node> IconNodeStretch() const { return mStretchedIconPlace; }

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void OnBuy();

    Ref<StyledText> mTitle, mDescription;
    Ref<Node> mIconPlace, mStretchedIconPlace;
    Ref<IconNumberButton> mBuyButton;
    Callback<> mOnBuy;
};
