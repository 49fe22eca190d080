/*
 * Shows one building with the alliances that have declared war on it, and lets the player declare
 * war for his own. The caller passes index and alliances to SetData, which fills the dialog and
 * keeps the building's id for the button. A press runs the local checks, then asks for
 * confirmation, and only then sends the declaration through the activity. Conditions and phase are
 * read from the activity at that moment.
 */
#include "activities/alliances/toysoldierhq/ActivityToySoldierHqBuildingDetailDlg.h"

#include "activities/alliances/toysoldierhq/ActivityToySoldierHq.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/core/AllianceManager.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace ToySoldierHq {

namespace {

class ActivityToySoldierHqAllianceCell : public UIItem {
public:
    void Binding(const Ref<AllianceModel>& alliance) {
        // A ServerId of 0 means that no kingdom is known, and "K0" would be misleading. Otherwise
        // the number stands directly before the name, as in "K12".
        const std::string kingdom = alliance->ServerId == 0 ? "" : Format("K{0}", alliance->ServerId);
        mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(alliance->GetAllianceIcon()));
        mAllianceName->SetText(kingdom + AsTyped(alliance->GetFormatedName()));
        mLeaderName->SetText(Lang::GetString(Lang::LeaderBefore) + AsTyped(alliance->LearderName));
        mPower->SetText(Format("{0:N0}", alliance->Fightpower));
    }

private:
    void OnBind(Binder& node) override {
        node("mAllianceIcon", mAllianceIcon)("Content/mLblAllianceName", mAllianceName);
        node("Content/mLblGeneralName", mLeaderName)("mLblPower", mPower);
    }

    Ref<AdvancedImage> mAllianceIcon;
    Ref<StyledText> mAllianceName, mLeaderName, mPower;
};

}  // namespace

ActivityToySoldierHqBuildingDetailDlg::ActivityToySoldierHqBuildingDetailDlg()
    : mActivity(GetActivity<ActivityToySoldierHq>()) {}

void ActivityToySoldierHqBuildingDetailDlg::OnBind(Binder& node) {
    node("mLblBuildingName", mBuildingName)("mLblBuildingLv", mBuildingLevel);
    node("mAlliances", mAlliances)("mAlliances/mLblNoAlliance", mNoAlliance);
    node("Bottom/mBtnDeclareWar", mDeclareWarButton, &ActivityToySoldierHqBuildingDetailDlg::OnClickDeclareWar);
}

void ActivityToySoldierHqBuildingDetailDlg::OnInitializeComponent() {
    const int32_t declared = mActivity->FightBuildingId;
    // At -1 the button can be pressed; at 0 it is disabled but still reads "Declare war"; from 1
    // on it is disabled and reads "War is declared". An alliance can thus declare war only once.
    mDeclareWarButton->SetInteractable(declared < 0);  // at 0 it isn't known yet
    // "War is declared", "Declare war"
    mDeclareWarButton->SetButtonText(Lang::GetString(declared > 0 ? "toy_soldier_hq5" : "toy_soldier_hq3"));
}

void ActivityToySoldierHqBuildingDetailDlg::SetData(int32_t index, const SFSArray& alliances) {
    const auto line = [](const char* key, const std::string& value) {
        return Lang::Labelled(Lang::GetString(key), value);
    };
    // The index counts from 0 and the server's ids from 1, so index 3 is building 4. This has to
    // be set before the button is pressed, as the id is what gets sent.
    mBuildingId = index + 1;
    mBuildingName->SetText(line("toy_soldier_hq13", ActivityToySoldierHq::GetNames(index)));    // "Building"
    mBuildingLevel->SetText(line("toy_soldier_hq14", ActivityToySoldierHq::GetLevels(index)));  // "Level"
    RefList<AllianceModel> listed;
    for (const SFSObject& each : alliances.Objects()) {
        // The list and this Ref share one model, so the fields taken below also reach the entry in
        // the list.
        const Ref<AllianceModel> alliance = listed.emplace_back(Make<AllianceModel>());
        each.Take("i", alliance->Icon).Take("s_n", alliance->Abbr).Take("n", alliance->Name);
        each.Take("l_n", alliance->LearderName).Take("p", alliance->Fightpower).Take("s", alliance->ServerId);
    }
    mNoAlliance->SetActive(listed.empty());
    ShowRows<ActivityToySoldierHqAllianceCell>(mAlliances, listed);
}

// Stops at the first condition that fails and shows its reason, so he sees one alert and not
// several. Nothing is sent from here.
bool ActivityToySoldierHqBuildingDetailDlg::CheckCanDeclareWar() const {
    const auto refuse = [](const std::string& why) {
        UIManager::CreateConfirmAlert(why);
        return false;
    };
    const AllianceModel& ownAlliance = *Systems().Alliance()->AllianceMgr.MyAlliance;
    if (!Me().IsInAlliance()) return refuse(Lang::GetString(Lang::JoinAnAllianceFirst));
    // Only the highest of the ranks used here, Rank_5, may declare war, whatever the alliance's
    // size.
    if (Me().AllianceRank != AllianceRankType::Rank_5) return refuse(Lang::GetString(Lang::NoRight));
    // Both limits are inclusive: with a minimum of 20 members, 20 are enough and 19 are not.
    // Either shortfall gives the same text, which names both limits.
    if (ownAlliance.CurMember < mActivity->MinMemberCount || ownAlliance.Fightpower < mActivity->MinAlliancePower)
        return refuse(Lang::GetString("toy_soldier_hq1",  // "Only an alliance with a power of {0} and {1}..."
                                      Format("{0:N0}", mActivity->MinAlliancePower), mActivity->MinMemberCount));
    // The phase is worked out anew at each press, so a dialog opened in time still refuses once
    // the declarations have ended.
    if (mActivity->GetPhase() != Phase::SignIn)
        return refuse(Lang::GetString("toy_soldier_hq29"));  // "The time to declare war is over."
    return true;
}

void ActivityToySoldierHqBuildingDetailDlg::OnClickDeclareWar() {
    if (!CheckCanDeclareWar()) return;
    const auto declare = [this] {
        // The request and the handling of its reply belong to the activity, so they don't depend
        // on this dialog, which closes right away.
        mActivity->DeclareWar(mBuildingId);
        CloseAlert();
    };
    UIManager::CreateConfirmAlert(Lang::GetString("toy_soldier_hq4"), {this, declare});  // "Declare war on this..."
}

}  // namespace ToySoldierHq
