#pragma once
// A row of what an upgrade needs: what it is, how much of it there is, whether that is enough, and a button that leads
// to where he can get it. The feature either gives it an adapter with the data, or calls its setters one by one.

#include "engine/reactive/ReactiveProperty.h"
#include "ui/core/UIObject.h"
#include "ui/style/StyleIds.h"

class ItemPresenterInfo;
class StyledButton;
class StyledText;
class UIHotImage;

class IUpgradeConditionItemAdapter : public Counted {
public:
    virtual ReactiveProperty<bool> GetDirtyFlag() = 0;  // each change shows all but the icon anew
    virtual std::string GetIcon() = 0;                  // of a hot image; empty: the item below
    virtual Ref<ItemPresenterInfo> GetItemPresenter() { return nullptr; }
    virtual void AddIconItem(UIContainer& row, Ptr<Node> place) {}  // without either: a card of its own
    virtual std::string GetNameLabelText() = 0;
    virtual bool GetNameLabelVisible() = 0;
    virtual std::string GetNumValueLabelText() = 0;
    virtual bool GetNumValueLabelVisible() = 0;
    virtual std::string GetNumValueLabel2Text() = 0;
    virtual bool GetNumValueLabel2Visible() = 0;
    virtual EnumTextStyleColorOverride GetNameLabelColor() = 0;  // of the first value, too
    virtual bool GetYesSpriteVisible() = 0;
    virtual bool GetNoSpriteVisible() = 0;
    virtual bool GetOperationVisible() = 0;
    virtual std::string GetOperationText() = 0;
    virtual Callback<> GetOperationCallback() = 0;
    virtual ButtonStyleEnum GetButtonStyle() = 0;
    virtual bool ShowBtnGuide() = 0;  // lights around the button, and a hand on it
};

class CommonUpgradeCellItem : public UIItem {
public:
    void SetAdapter(const Ref<IUpgradeConditionItemAdapter>& adapter, int index);
    void Binding(const Ref<IUpgradeConditionItemAdapter>& data, int dataIndex) { SetAdapter(data, dataIndex); }
    void ShowBtnGuideEffect(bool show);

    void SetIcon(const std::string& iconName);
    void SetNameLabelText(const std::string& description);
    void SetNameLabelVisible(bool visible);
    void SetNameLabelColor(EnumTextStyleColorOverride color);
    void SetNumValueLabelText(const std::string& information);
    void SetNumValueLabelVisible(bool visible);
    void SetNumValueLabel2Text(const std::string& information);
    void SetNumValueLabel2Visible(bool visible);
    // The cross shows the button, and the tick hides it. To change that, call SetOperationVisible afterwards.
    void SetYesSpriteVisible(bool visible);
    void SetNoSpriteVisible(bool visible);
    void SetOperationVisible(bool visible);
    void SetOperationText(const std::string& operationText);
    void SetOperationCallback(Callback<> callback) { mOnJump = std::move(callback); }

protected:
    void OnBind(Binder& node) override;

private:
    void ShowItemAsIcon();
    void ShowState();
    void OnJump() { mOnJump(); }

    Ref<Node> mTexts, mEvenBackground, mOddBackground, mYesMark, mNoMark, mButtonPlace, mHandPlace;
    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName, mValue, mSecondValue;
    Ref<StyledButton> mButton;
    Ref<IUpgradeConditionItemAdapter> mCondition;
    Ref<UIItem> mButtonEffect, mHandEffect;
    Callback<> mOnJump;
};
