#pragma once
// Where heroes, a plane and soldiers are chosen: for a march, a saved formation, or the team of an event.

#include "ui/bars/UIActionBarBaseView.h"

class FormationContext;
class FormationPartArmy;
class FormationPartHero;
class FormationPartPlane;
class MarchContext;
class MarchParams;

// By the target; it decides which figures are shown. Boss is an alliance's, and shows the same figures as None.
enum class EnumMarchViewType { None = 0, Monster, BigMonster, Resource, Player, Boss, EditFormation };

class HeroMarchViewV2 : public UIActionBarBaseView {
public:
    static void Open(const Ref<MarchParams>& param);

    FormationContext& Formation() const { return *mFormationContext; }
    bool OnKeyBack() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnShow() override;
    const MarchParams& Param() const;

    // ---- its set-up ----
    void ShowFormation(const Ref<MarchParams>& param);
    void LayOutForMarch();
    void LayOutForEditing();
    void ShowSlotButtons();
    void ShowAcceptedTroops();
    void ShowFastSelect();
    void Watch();

    // ---- its figures ----
    void ShowCap(int32_t cap);
    void ShowMarchTime(int32_t seconds);
    void ShowStamina();
    void ShowLoad();

    // ---- its actions (HeroMarchActions.cpp) ----
    void OnFormation(int32_t index);
    Ref<MarchContext> BuildMarchContext();
    void OnMarch();
    void CheckAndSend(const Ref<MarchContext>& march, bool asksServerFirst);
    bool WarnOfWeakCity(const Callback<>& then);  // whether it has asked the player
    void CloseAndSend(const Ref<MarchContext>& march, bool asksServerFirst);
    void OnSave();
    void SaveLadderTeam(const MarchContext& team);
    void SavePeakBattleTeam(const MarchContext& team);
    void SaveSinglePVPTeam(const MarchContext& team);
    void SaveWorldArenaTeam(const MarchContext& team);
    void SaveSmileTeam(const MarchContext& team);
    void SaveEventTeam(const char* command, const MarchContext& team, const Callback<>& noteTroops);
    void OnTeamSaved();

    Ref<FormationContext> mFormationContext;
    EnumMarchViewType mMarchViewType = EnumMarchViewType::None;
    // Attacks that one march makes on a monster. More than one need an effect that live servers may grant; ours
    // doesn't.
    int32_t mAttacksOfOneMarch = 1;
    // Of the target, when the screen opened. For a field that was free then, the server is asked first.
    std::string mOwnerAtOpening;

    Ref<FormationPartHero> mFormationPartHero;
    Ref<FormationPartPlane> mFormationPartPlane;
    Ref<FormationPartArmy> mFormationPartArmy;
    Ref<StyledText> mPower, mAcceptedTroops, mSoldierCount, mCap, mStamina, mStaminaTimes, mLoad, mLoadBonus;
    Ref<UIHotImage> mLoadIcon;
    Ref<Node> mSlots, mMoreButton, mMoreFormations, mAddCapButton, mStaminaLayout, mResourceLayout, mResourceTip,
        mMonsterTipLayout, mMarchFooter, mEditFooter, mSaveOnlyHero;
    RefList<Node> mSlotButtons;
    Ref<StyledButton> mFastSelectButton, mSaveButton;
    Ref<IconNumberButton> mMarchButton;
};

// Older versions of this screen and their row; nothing opens them.
struct FormationView : UIActionBarBaseView {};
struct MarchView : UIActionBarBaseView {};
struct MarchItem : UIItem {};
