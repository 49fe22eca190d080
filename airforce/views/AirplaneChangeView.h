#pragma once
// The alert that chooses the plane for a guarded zone, a march or a team.

#include "airforce/core/AirplaneInfo.h"
#include "ui/items/ItemPresenter.h"
#include "ui/windows/CommonChangeView.h"

enum class EnumAirplaneChangeViewType { Troop, Formation, Guard_Economic, Guard_Defense, Formation_InWorldArena };

// A plane's card, or an empty place for one. ItemPresenter also uses it.
class AirplaneChangeCell : public UIItem, public IPresenterContextView {
public:
    enum class EnumDescType { None, Name, Power };

    // statusEnable: a mark invites him to fill an empty place. changeEnable: a mark invites him to swap the plane.
    void SetData(const Ref<AirplaneInfo>& plane, EnumDescType descType = EnumDescType::None, bool statusEnable = false,
                 bool changeEnable = false);
    void SetClickAction(Callback<> action);
    void SetSelected(bool selected) { mSelectedMark->SetActive(selected); }

    void SetContext(const Ref<ItemPresenterInfo>& ctx) override { SetData(Cast<AirplaneInfo>(ctx)); }
    void OnDefaultClickedHandler() override {}
    void SetGray(bool gray) override {}

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mDescription;
    Ref<Node> mAddMark, mChangeMark, mSelectedMark, mTrialMark, mButton;
    Callback<> mOnClicked;
};

class AirplaneChangeView : public CommonChangeViewWrapper<AirplaneChangeCell, AirplaneInfo> {
public:
    // Without the two callbacks, the alert stations the plane itself: only for the two types of guards.
    static void Open(EnumAirplaneChangeViewType viewType, const Ref<AirplaneInfo>& plane,
                     Callback<Ref<AirplaneInfo>> onConfirm = nullptr, Callback<> onDemount = nullptr);

private:
    void UpdateTargetViewByContext(AirplaneChangeCell& card, const Ref<AirplaneInfo>& plane) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void OnClickCandidateNoneLabel() override;
    bool IsCandidate(const AirplaneInfo& plane) const;
    void UpdateCandidates();
    bool IsCompared(GameEffect effect) const;
    AfEffects GetAirplaneEffect(const Ref<AirplaneInfo>& plane) const;

    EnumAirplaneChangeViewType mViewType{};
    Callback<Ref<AirplaneInfo>> mOnConfirm;
    Callback<> mOnDemount;
    Ref<TableView> mCandidates;
};
