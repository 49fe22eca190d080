#pragma once
// The statuses that the player's items give, under headings, with how long each still runs.

#include "effects/status/BuffSystemDataController.h"
#include "ui/core/UIObject.h"

class ItemPresenter;

// Also used for the buffs of the ladder.
class ItemStatusTypeCell : public UIItem {
public:
    void Binding(const Ref<ItemStatusTypeData>& data);
    Callback<std::string> BtnBuyLadderBuffCallBack;  // with its id, once he has agreed to the price

private:
    void OnBind(Binder& node) override;
    void ShowTexts(const std::string& name, const std::string& desc);
    void ShowIcon(const std::string& frame, std::string_view icon);
    void ShowEffect();
    void ShowLadderBuff();
    void ShowStatus();
    void ShowActiveEffect(int32_t statusId);
    void ShowTimeLeft();
    bool LeadsToItems() const;
    void BuyLadderBuff();

    Ref<Node> mBuffPart, mTitlePart, mIconPlace, mArrow, mRunningGlow;
    Ref<AdvancedImage> mFrame;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle, mName, mDescription, mUsesLeft, mTimeLeft;
    Ref<Slider> mBar;
    Ref<IconNumberButton> mBuyButton;
    Ref<ItemPresenter> mItemCard;
    Ref<ItemStatusTypeData> mStatus;
};

class ItemStatusView : public UIItem {
public:
    void UpdateView();  // also asks the server for the latest statuses

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnStatuses(const SFSObject& reply);
    void ShowList();

    Ref<TableView> mStatuses;
    OrderedMap<int32_t, int32_t> mPortalEffects;  // what the portal gives, by effect
};
