#pragma once
// Alerts that list items over a button: what an action yields, and what it costs. The button runs the callback, then
// the alert closes.

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"
#include "ui/style/StyleIds.h"

class IconNumberButton;
class ItemPresenter;
class StyledButton;
class StyledText;

class UIRewardListAlertCard : public UIItem {
public:
    void SetContext(const Ref<ItemPresenterInfo>& data);  // with the amount of this moment
    void ForceShowNum();

protected:
    void OnBind(Binder& node) override;

private:
    Ref<Node> mCardPlace;
    Ref<StyledText> mCount;
    Ref<ItemPresenter> mCard;
};

// With a price on the button.
class UIRewardListAlert : public UIItem {
public:
    void ShowAlert(const std::string& content, const std::string& btnStr, const ItemPresenterInfoList& itemList,
                   Callback<> callBack, int32_t btnValue, const std::string& btnSpriteName, bool forceShowNum = false);
    void SetCurHaveCount(int32_t haveCount);  // warns when that doesn't pay it
    void SetButtonStyle(ButtonStyleEnum buttonStyle);

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm();

    Ref<Node> mCards;
    Ref<StyledText> mText;
    Ref<IconNumberButton> mConfirmButton;
    Callback<> mOnConfirmed;
    int32_t mPrice = 0;
};

// Without one.
class UIRewardShowAlert : public UIItem {
public:
    void ShowView(const std::string& content, const std::string& btnStr, const ItemPresenterInfoList& itemInfoList,
                  Callback<> callBack);

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm();

    Ref<Node> mRewards;
    Ref<StyledText> mText;
    Ref<StyledButton> mOkButton;
    Callback<> mOnConfirmed;
};

// The same, for an item: the button shows how many he has and needs. The callback gets its id and the needed number.
class UIRewardShowAlertV2 : public UIItem {
public:
    void ShowView(const std::string& content, const std::string& btnStr, const ItemPresenterInfoList& itemInfoList,
                  int32_t needItem, int32_t needCount, Callback<int32_t, int32_t> callBack);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mRewards;
    Ref<StyledText> mText;
    Ref<IconNumberButton> mConfirmButton;
    Callback<> mOnConfirmed;
};
