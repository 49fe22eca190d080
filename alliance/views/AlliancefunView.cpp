// The menu for managing and leaving the player's alliance.

#include "alliance/views/AllianceViewParts.h"
#include "app/specs/SmallSpecs.h"
#include "player/config/DataConfigModel.h"
#include "settings/InnerSettingView.h"

namespace {

void AskBeforeGoing(const std::string& question, Callback<> then) {
    UIManager::CreateConfirmAlert(question, then, Lang::GetString("sc_unlock_text7"));  // "Confirm"
}

// Gives one warning only. While the interval for gifts still runs, he is told how long he would
// wait; once it is over and SecondsUntilGifts returns 0, he is told what he would lose, with the
// chests named if their switch is above 0.
std::string WhatLeavingCosts() {
    // "In a new alliance you can claim gifts only after {0}."
    if (const int32_t wait = Alliances::SecondsUntilGifts(); wait > 0)
        return Lang::GetString("leavealliancetips2", TimeSpec::SecondsToTimeString(wait));
    const bool hasChests = Tuning().Switch.ClientSwitches.AllianceTreasureBoxSwitch > 0;
    // "You lose the alliance gifts and chests that...", "You lose the alliance gifts that you have not..."
    return hasChests ? Lang::GetString("leavealliancetips1") : Lang::GetString("leavealliancetips3");
}

// Receives the answer to the question whether he has resources stored in the territory. If not, he
// leaves without being asked again, since AskToLeave has had his consent already; otherwise a
// second question comes first.
void LeaveUnlessStored(bool hasStored) {
    const Callback<> leave(&Alliances::System().AllianceMgr, &AllianceManager::LeaveAlliance);
    if (!hasStored) return leave();
    AskBeforeGoing(Lang::GetString(115461), leave);  // "You have resources in the..."
}

// Leaving goes in steps: this question, then the request about stored resources, then
// LeaveUnlessStored with its result. Nothing has been left until that last step calls
// LeaveAlliance.
void AskToLeave() {
    AskBeforeGoing(Lang::GetString(115042) + "\n" + WhatLeavingCosts(), [] {  // "Do you really want to leave your..."
        Alliances::System().TerritoryDataProvider.RequestCheckIfStorageInTerritory(&LeaveUnlessStored);
    });
}

// CurMember counts the leader himself, so 1 means that nobody else is there.
bool LeadsAlone() { return Alliances::Mine().Rank == AllianceLeaderRank && Alliances::Mine().CurMember <= 1; }

// The checks build on each other. A member below the leader's rank is asked about leaving; a
// leader with 2 or more members gets only a message; a leader who is alone may disband, unless
// System is 1.
void DisbandOrQuit() {
    if (Alliances::Mine().Rank != AllianceLeaderRank) return AskToLeave();
    if (!LeadsAlone()) return UIManager::CreateCommonIconToast(Lang::GetString(115249));  // "Hand the leadership to..."
    // "That can't be done in an alliance that the kingdom has founded."
    if (Alliances::Mine().System == 1) return UIManager::CreateCommonIconToast(Lang::GetString("E115501"));
    AskBeforeGoing(Lang::GetString(115040),  // "Do you really want to disband your alliance?..."
                   {&Alliances::System().AllianceMgr, &AllianceManager::RequestDismissAlliance});
}

class AlliancefunView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(105006));  // "Manage"
    }

    void OnBind(Binder& node) override {
        using Open = void (*)(AllianceSystem&);
        // clang-format off
        static constexpr std::pair<const char*, Open> entries[] = {
            {"BtnCorpsSettings", [](AllianceSystem& system) { system.ShowAllianceSettingView(); }},
            {"BtnViewCorpsBanner", [](AllianceSystem& system) { system.ShowAllianceFlagView(); }},
            {"BtnOtherCorps", [](AllianceSystem& system) { system.ShowAllianceSearchView(EnumAllianceSearchType::enViewOther); }},
            {"BtnViewCorps", [](AllianceSystem& system) { system.ShowAllianceDetailsView(system.AllianceMgr.MyAlliance); }},
            {"BtnUnblock", [](AllianceSystem& system) { system.ShowAllianceUnlockView(); }},
            {"BtnCheckNotificationSettings", [](AllianceSystem&) { InnerSettingView::Open(EnumUserPreferGroup::Alliance); }},
        };
        // clang-format on
        const std::string list = "CenterNode/Viewport/Content/";
        for (const auto& [name, open] : entries)
            node(list + name, [open] {
                // Checked at each press and not when the window is bound, so the answer is that of
                // the moment. A refusal leaves the page unopened.
                if (!Alliances::IsRefusedAsMigrated()) open(Alliances::System());
            });
        node("IconSpr", mFlag)(list + "BtnCorpsSettings", mSettingsButton)(list + "BtnUnblock", mUnblockButton);
        node(list + "BtnDisbandOrQuit", &DisbandOrQuit)(list + "BtnDisbandOrQuit/Text", mQuitText);
    }

    void OnInitializeComponent() override {
        // Both subscriptions belong to the view's Disposables, so that they end with it and no
        // message reaches a view that is gone.
        MessageBroker::Receive<MsgAllianceUpdate>({this, &AlliancefunView::UpdateUI}).AddTo(Disposables());
        MessageBroker::Receive<MsgAllianceDismissed>([] { UIManager::BackToUIMain(); }).AddTo(Disposables());
        // The messages tell of changes only, so the first filling has to be done here.
        UpdateUI();
    }

    // Reads everything afresh from the alliance, so it may run any number of times. If his rights
    // change while the menu is open, the buttons appear or vanish with the next update. The last
    // label uses the same test as DisbandOrQuit: a leader with other members reads that he can
    // leave, and the press then tells him to hand over first.
    void UpdateUI() {
        Alliances::ShowIcon(mFlag, Alliances::Mine().GetAllianceIcon());
        mSettingsButton->SetActive(Alliances::System().Authority.HaveSettingAuthority());
        mUnblockButton->SetActive(Alliances::May(EnumAllianceAuthority::HideComment));
        // "Disband alliance", "Leave alliance"
        mQuitText->SetText(LeadsAlone() ? Lang::GetString(115913) : Lang::GetString(115914));
    }

    Ref<AdvancedImage> mFlag;
    Ref<Node> mSettingsButton, mUnblockButton;
    Ref<StyledText> mQuitText;
};

class AllianceFlagCell : public UIItem {
public:
    // Set anew by the owner whenever it fills the cell, and called when the flag is tapped.
    Callback<> OnClickedAction;

    void ShowFlag(const AllianceFlagModel& flag, bool isSelected) {
        Alliances::ShowIcon(mFlag, flag.Icon());
        mSelectedMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("SelectedSpr", mSelectedMark)("FlagSpr", mFlag, [this] { OnClickedAction(); });
    }

    Ref<AdvancedImage> mFlag;
    Ref<Node> mSelectedMark;
};

// Chooses another flag.
class AllianceCheckView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("IconSpr", mCurrent)("Flags", mFlags)("BottomNode/BtnConfirm", mConfirmButton,
                                                   &AllianceCheckView::OnConfirm);
        node("BottomNode/BtnCancle", &AllianceCheckView::CloseAlert);
    }

    void OnInitializeComponent() override {
        Alliances::ShowIcon(mCurrent, Alliances::Mine().GetAllianceIcon());
        Alliances::ShowPrice(mConfirmButton, AllianceManager::ChangeFlagGoldCost());
        // Starts with the alliance's present flag, which marks it in the list and leaves the
        // confirm button disabled until another is chosen.
        Pick(Alliances::Mine().Icon);
    }

    // Fills all cells again, so the mark moves from the old choice to the new one. mPicked changes
    // only if the icon is among the flags offered; otherwise it keeps its value. If the alliance
    // has "Tree", choosing another flag enables the confirm button, and going back to "Tree"
    // disables it.
    void Pick(const std::string& icon) {
        auto show = [&](AllianceFlagCell& cell, const AllianceFlagModel& flag) {
            if (flag.Icon() == icon) mPicked = flag;
            cell.ShowFlag(flag, flag.Icon() == icon);
            // The flag is captured by value, since the callback runs long after this loop has
            // ended.
            cell.OnClickedAction = {this, [this, flag] { Pick(flag.Icon()); }};
        };
        ShowItems<AllianceFlagCell>(mFlags, AllianceManager::Flags(), show);
        mConfirmButton->SetInteractable(icon != Alliances::Mine().Icon);
    }

    // His rank and the flag may have changed since he opened it.
    void OnConfirm() {
        if (!Alliances::May(EnumAllianceAuthority::ChangeFlag))
            return UIManager::CreateCommonIconToast(Lang::GetString(115257));  // "Your rank doesn't..."
        // "Your alliance has that flag already."
        if (mPicked.Icon() == Alliances::Mine().Icon) return UIManager::CreateCommonIconToast(Lang::GetString(105228));
        // The alert isn't closed here but by the callback handed over, so until that is called it
        // stays open with the choice intact.
        Alliances::System().AllianceMgr.ChangeAllianceFlag(mPicked, {this, &AllianceCheckView::CloseAlert});
    }

    // What OnConfirm sends; Pick sets it along with the mark in the list.
    AllianceFlagModel mPicked;
    Ref<AdvancedImage> mCurrent;
    Ref<Node> mFlags;
    Ref<IconNumberButton> mConfirmButton;
};

}  // namespace

void AllianceSystem::ShowAllianceManagerView() { Alliances::OpenView<AlliancefunView>(); }
void AllianceSystem::ShowAllianceFlagView() { OpenAlert<AllianceCheckView>(); }
