#pragma once
// Chips: their card, the choice of one for a slot, and a chip's own alerts.

#include <set>

#include "config/types/BuildingType.h"
#include "config/types/GameEffect.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonChangeView.h"

class TDChipCtrl;
class TDChipModel;
class Text;

TDChipCtrl& TDChips();
std::string TDEffectName(GameEffect effect);

// Over a template's `progress`: "3/5".
class TDProgressBar : public UIItem {
public:
    void SetProgress(int32_t have, int32_t need);
    void SetFull(const std::string& text);

private:
    void OnBind(Binder& node) override;
    Ref<Slider> mBar;
    Ref<Text> mText;
};

// The last two leave the card as it is.
enum class EnumTDChipStyle {
    NormalStyle = 0,
    BorderIconOnlyStyle = 1,
    NoBorderIconOnlyStyle = 2,
    LockStyle = 3,
    AddStyle = 4
};

class TDChipCell : public UIItem, public IPresenterContextView {
public:
    Callback<Ref<TDChipModel>> ClickCallback;

    void SetCardStyle(EnumTDChipStyle style);
    void SetContext(const Ref<ItemPresenterInfo>& ctx) override;
    void OnDefaultClickedHandler() override;
    void SetGray(bool gray) override;
    void TakePresenterStyle(EnumPresenterStyle style) override { ConvertCardStyle<EnumTDChipStyle>(*this, style); }

private:
    void OnBind(Binder& node) override;

    Ref<Node> mBorder;
    Ref<AdvancedImage> mQualityBackground;
    Ref<UIHotImage> mIcon;
    Ref<Text> mLevel;
    Ref<TDChipModel> mContext;
};

// For a slot of a base. `current` is the chip there, or none. If there is no chip to choose, only a message is shown.
void ChooseTDChip(EnumBuildingType type, const std::string& buildingUid, int32_t pos, Ptr<TDChipModel> current);

class TDChipChangeView : public CommonChangeViewWrapper<ItemPresenter, ItemPresenterInfo> {
public:
    Callback<std::string> OnConfirm, OnDemount;  // with the uid of the chip that goes into the slot: none to empty it
    void SetData(const Ref<ItemPresenterInfo>& target, const ItemPresenterInfoList& usableChips);

private:
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void UpdateTargetViewByContext(ItemPresenter& content, const Ref<ItemPresenterInfo>& context) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;
};

// The base of the two alerts below.
class TDChipDetailDlg : public UIAlertBody {
public:
    TDChipDetailDlg();

protected:
    void OnBind(Binder& node) override;
    void Follow(const Ref<TDChipModel>& chip);  // shows it, and again after each reply; it closes when the chip is gone
    virtual void RefreshView();

    Ref<TDChipModel> mChip;
    Ref<ItemPresenter> mCard;
    Ref<TDProgressBar> mProgress;
    Ref<Text> mLevel, mMainEffect, mSubEffect;
};

class TDChipDetailDialog : public TDChipDetailDlg {
public:
    void SetData(const Ref<TDChipModel>& chip, const std::string& buildingUid);

private:
    void OnBind(Binder& node) override;
    void RefreshView() override;

    Ref<StyledButton> mReplaceButton;
    std::string mBuildingUid;
};

class TDChipStrengthDialog : public TDChipDetailDlg {
public:
    void SetData(const Ref<TDChipModel>& chip);

private:
    void OnBind(Binder& node) override;
    void RefreshView() override;
    void RefreshChipList();
    void RefreshPreview();
    void OnChipCellClick(Ptr<ItemPresenter> card);
    int32_t GetSelectedExp() const;
    int32_t GetAddLv() const;

    Ref<StyledTabView> mTypeTabs;  // all chips, then those of each type
    Ref<TableView> mChips;
    Ref<Node> mEmptyHint;
    Ref<StyledButton> mConfirmButton;
    std::set<std::string> mSelectedChipUids;
};
