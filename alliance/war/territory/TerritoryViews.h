#pragma once
// The screens about an alliance's buildings that open from the map.

#include "alliance/war/AllianceWeaponAreaDetailViewAdapter.h"
#include "alliance/war/territory/TerritoryModels.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class AllianceAreaTileModel;
class AllianceScienceModel;
class AllianceWeaponTileModel;
class CommonProgressBar;
class SFSObject;
class TwoIconNumberButton;

// Shows information only (on the map), places a fortress or a mine, or upgrades either.
enum class TerritoryFunctionView_Type { WorldMapAll = 0, DeployAll, DeployAllRes, UpgradeOnlyChange };

// A building with its garrison.
class AllianceWeaponAreaDetailView : public UIActionBarBaseView {
public:
    static void Open(const Ref<AllianceWeaponAreaDetailViewAdapter>& adapter);

private:
    void OnBind(Binder& node) override;
    void OnCLickedHelpItem() override;
    void ShowView(const Ref<AllianceWeaponAreaDetailViewAdapter>& adapter);
    void RequestMembers();
    void ShowMembers(const SFSObject& reply);
    void ShowGarrison();
    void AddMemberRow(RowList& rows, const Ref<AreaMarchTeamMemberModel>& member);
    void AddFreePlaces(RowList& rows);
    void UpdateLines();
    void Dismiss(const std::string& uuid);

    Ref<AllianceWeaponAreaDetailViewAdapter> mAdapter;
    RefList<AreaMarchTeamMemberModel> mMembers;
    std::string mOpenMember;  // the uuid of the march whose row is unfolded; empty: none is
    Ref<ModelImage> mModel;
    Ref<StyledText> mState, mTips;
    Ref<Node> mLines, mHelpButton;
    Ref<TableView> mMemberRows;
    Ref<StyledButton> mWithdrawButton;
};

// The condition of a fortress, and its repair.
class AllianceTerritoryRepairView : public UIActionBarBaseView {
public:
    static void Open(const Ref<AllianceAreaTileModel>& area);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void ShowView(const Ref<AllianceAreaTileModel>& area);
    void AddSmoke(Ptr<Node> model);
    void RequestDetail();
    void ShowDetail();
    void Tick();
    void ShowDefence();
    bool IsChanging() const;        // the defence grows or falls by itself
    int32_t SecondsToWait() const;  // until it can be repaired again

    Ref<AllianceAreaTileModel> mArea;
    Ref<ModelImage> mModel;
    Ref<CommonProgressBar> mDefence;
    Ref<StyledText> mMessage, mCooldown, mRule;
    Ref<IconNumberButton> mRepairButton;
    SerialDisposable mTick;
};

// What a building is good for, and the button that builds or upgrades it.
class AllianceTerritoryFunctionView : public UIAlertBody {
public:
    static void Open(const Ref<TerritoryModel>& territory, TerritoryFunctionView_Type type);

private:
    void OnBind(Binder& node) override;
    void ShowView();
    void OnConfirmClick();
    void Upgrade();

    Ref<TerritoryModel> mTerritory;
    TerritoryFunctionView_Type mType{};
    Ref<StyledText> mTitle, mCondition, mNoRight;
    Ref<TableView> mEffects;
    Ref<Node> mBottom;
    Ref<IconNumberButton> mConfirmButton;
};

// A kind of super weapon, or one on the map.
class AllianceWeaponInfoView : public UIItem {
public:
    static void AddTo(UIAlertBody& popup, Ptr<Node> holder, const Ref<AllianceWeaponTileModel>& weapon);
    static void Open(const Ref<AllianceScienceModel>& weapon);      // for reports: without its range and duration
    static void OpenKind(const Ref<AllianceScienceModel>& weapon);  // with them

private:
    void OnBind(Binder& node) override;
    void ShowView(const AllianceScienceModel& weapon);
    void ShowRange(int32_t radius);

    Ref<UIHotImage> mPicture;
    Ref<StyledText> mName, mDescription, mRange;
    Ref<CountdownLabel> mTime;
    Ref<Node> mEffectPart;
};

// Extends the time that a super weapon lasts.
class AllianceWeaponChargeView : public UIAlertBody {
public:
    static void Open(const Ref<AllianceWeaponTileModel>& weapon);

private:
    void OnBind(Binder& node) override;
    void ShowView(const AllianceScienceModel& kind);
    void OnClickConfirmBtn();

    Ref<AllianceWeaponTileModel> mWeapon;
    Ref<StyledText> mRule, mLifeCycle;
    Ref<CountdownLabel> mTimeLeft;
    Ref<TwoIconNumberButton> mConfirmButton;
};
