/*
 * Shows the player's relationships, or two invitations when there are none, and opens the dialog
 * for searches and requests. Load asks for the data, and RefreshView draws from the shared model
 * once the reply is there. The same Load runs again when a request was answered or a relationship
 * ended, so the lists are not edited here. The limits on levels and numbers are checked before a
 * search is opened, and a refusal is explained in an alert.
 */
#include "player/friends/mentors/MasterApprenticeRelationshipView.h"

#include "city/buildings/BuildingSystem.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/friends/mentors/MasterApprenticePlayerCell.h"
#include "player/friends/mentors/MasterApprenticeRequestDialog.h"
#include "ui/ViewParts.h"

namespace {

using MentorRole = MasterApprenticeCtrl::Role;

// A reference to the controller's model, so each call sees the latest reply.
const MasterApprenticeModel& MentorRules() { return Mentors().MasterApprenticeModel; }

void Explain(const char* text, int32_t level) { UIManager::CreateConfirmAlert(Lang::GetString(text, level)); }

void FindMaster() {
    // The limit itself still passes: with a maximum of 10, level 10 may search and level 11 is
    // refused. The minimum is not tested here.
    if (BaseLevel() > MentorRules().ApprenticeMaxLv)
        return Explain("master_64", MentorRules().ApprenticeMaxLv);  // "Only commanders with a Command Centre up to..."
    OpenAlert<MasterApprenticeRequestDialog>()->ShowSearchView(MentorRole::Master);
}

// The caller chooses the text of the refusal, which is given the required level. With a minimum of
// 15, level 14 is refused and level 15 may search.
void SearchApprentices(const char* refusal) {
    if (BaseLevel() < MentorRules().MasterMinLv) return Explain(refusal, MentorRules().MasterMinLv);
    OpenAlert<MasterApprenticeRequestDialog>()->ShowSearchView(MentorRole::Apprentice);
}

void FindApprentice() {
    // The number is tested before the level: with a maximum of 3, a player who has 3 apprentices
    // gets this message whatever his level.
    if (static_cast<int32_t>(MentorRules().ApprenticeList.size()) >= MentorRules().ApprenticeMax)
        return Explain("master_23", MentorRules().ApprenticeMax);  // "You can't have more apprentices."
    SearchApprentices("master_65");                                // "Your Command Centre must reach level {0}..."
}

// Invites a player who has nobody to look for a master, or for an apprentice.
class MasterApprenticeRelationshipCell : public UIItem {
public:
    // The role is that of the player to be found, so Master invites him to look for a master and
    // states the rules for apprentices.
    void Binding(MentorRole role) {
        const bool isMaster = role == MentorRole::Master;
        const MasterApprenticeModel& rules = MentorRules();
        mRole = role;
        mBackground->SetHotImageId(isMaster ? "MasterBg_1" : "ApprenticeBg_1");
        mTitle->SetText(Lang::GetString(isMaster ? "master_5" : "master_7"));  // "Find a master", "Find apprentices"
        // "An experienced commander guides you, and your...", "Guide new commanders, and share in what they..."
        mDescription->SetText(Lang::GetString(isMaster ? "master_6" : "master_8"));
        // "For Command Centres of levels {0} to {1}. A...", "For Command Centre level {0} or..."
        mRules->SetText(isMaster ? Lang::GetString("master_44", rules.ApprenticeMinLv, rules.ApprenticeMaxLv,
                                                   rules.MasterMoreThanApprenticeLv)
                                 : Lang::GetString("master_45", rules.MasterMinLv, rules.MasterMoreThanApprenticeLv));
    }

private:
    void OnBind(Binder& node) override {
        node("BG", mBackground)("Texts/Lbl_1", mTitle)("Texts/Lbl_2", mDescription)("Texts/Lbl_3", mRules);
        node("", &MasterApprenticeRelationshipCell::OnClick);
    }

    // The number of apprentices needs no test on this way, because the invitations are shown only
    // while he has neither a master nor an apprentice.
    void OnClick() {
        if (mRole == MentorRole::Master)
            FindMaster();
        else
            SearchApprentices("crazy_robot_error1");  // "This opens when your Command Centre reaches level {0}."
    }

    MentorRole mRole{};
    Ref<UIHotImage> mBackground;
    Ref<StyledText> mTitle, mDescription, mRules;
};

}  // namespace

void MasterApprenticeRelationshipView::OnBind(Binder& node) {
    node("Scroll/Viewport/Content/Relations", mRelations)("Scroll/Viewport/Content/Invitations", mInvitations);
    node("Scroll/Viewport/Content/Relations/Master", mMaster);
    node("Scroll/Viewport/Content/Relations/NoMaster", mNoMaster);
    BindGroup(node, "Fellow", mFellows);
    BindGroup(node, "Apprentice", mApprentices);
    node("Bottom/mBtnMaster", mFindMasterButton, &FindMaster)("Bottom/mBtnApprentice", &FindApprentice);
    node("Bottom/mBtnHistory", [] { OpenAlert<MasterApprenticeRequestDialog>()->ShowRequestView(); });
    node("Bottom/mBtnHistory/mRedPoint", mRedDot);
}

// The name is the prefix of the group's nodes: "Fellow" gives "FellowTitle" and "FellowContent".
// The click handler keeps a reference to the group, which therefore has to live as long as the
// view, as its two members do.
void MasterApprenticeRelationshipView::BindGroup(Binder& node, const std::string& name, Group& group) {
    const std::string list = "Scroll/Viewport/Content/Relations/" + name;
    node(list + "Title", [&group] {
        group.IsOpen = !group.IsOpen;
        Fold(group);
    });
    node(list + "Title/mCount", group.Count)(list + "Title/mArrow", group.Arrow)(list + "Content", group.Content);
    node(list + "Content/Players", group.Players)(list + "Content/mNobody", group.Nobody);
}

void MasterApprenticeRelationshipView::OnInitializeComponent() {
    // RedPoint serves only as the signal to look again. It also stands for rewards to claim, so
    // its own value could light this dot without a request.
    const auto showDot = [this] { mRedDot->SetActive(MentorRules().HasRequests()); };
    Mentors().RedPoint.Subscribe({this, showDot}).AddTo(Disposables());
    Mentors()
        .RefreshRelationShipViewSubject.Subscribe({this, &MasterApprenticeRelationshipView::Load})
        .AddTo(Disposables());
    Load();
}

void MasterApprenticeRelationshipView::Load() {
    // The callback comes only after a good reply; after a failed one the view keeps what it
    // showed.
    Mentors().GetRelationShipData({this, &MasterApprenticeRelationshipView::RefreshView});
}

void MasterApprenticeRelationshipView::RefreshView() {
    const bool hasAny = MentorRules().HasAnyRelationships();
    // Only one master is possible, so this button goes once he has one. The button for apprentices
    // stays, and FindApprentice checks the limit when it is pressed.
    mFindMasterButton->SetActive(!MentorRules().HasMaster());
    mRelations->SetActive(hasAny);
    mInvitations->SetActive(!hasAny);
    if (hasAny)
        ShowRelations();
    else
        ShowItems<MasterApprenticeRelationshipCell>(mInvitations,
                                                    std::vector{MentorRole::Master, MentorRole::Apprentice});
}

void MasterApprenticeRelationshipView::ShowRelations() {
    const MasterApprenticeModel& model = MentorRules();
    // A list of one or none lets the master use the same cells as the groups, and an empty list
    // leaves no card behind.
    RefList<MasterApprenticePlayerModel> master;
    if (model.HasMaster()) master.push_back(model.Master);
    ShowItems<MasterApprenticePlayerCell>(mMaster, master, [](auto& cell, const auto& player) {
        cell.ShowView(player, MentorRole::Master, MasterApprenticePlayerCell::Offers::Removal);
    });
    mNoMaster->SetActive(!model.HasMaster());
    // He can part from his own apprentices, but not from those of his master.
    ShowGroup(mFellows, model.FellowList, /*canRemove=*/false);
    ShowGroup(mApprentices, model.ApprenticeList, /*canRemove=*/true);
}

void MasterApprenticeRelationshipView::ShowGroup(Group& group, const RefList<MasterApprenticePlayerModel>& players,
                                                 bool canRemove) {
    using Offers = MasterApprenticePlayerCell::Offers;
    ShowItems<MasterApprenticePlayerCell>(group.Players, players, [canRemove](auto& cell, const auto& player) {
        // Fellows get the role Apprentice too; it has no effect for them, as Offers::Nothing
        // leaves no button that would use it.
        cell.ShowView(player, MentorRole::Apprentice, canRemove ? Offers::Removal : Offers::Nothing);
    });
    group.Nobody->SetActive(players.empty());
    group.Count->SetText(std::to_string(players.size()));
    // Applies the state that the group already has, so a group that was open stays open when the
    // data is loaded again.
    Fold(group);
}

// Brings the nodes in line with IsOpen and doesn't change it. The arrow is turned by -90 degrees
// about z when the group is open.
void MasterApprenticeRelationshipView::Fold(Group& group) {
    group.Content->SetActive(group.IsOpen);
    group.Arrow->SetRotation(Quaternion::Euler(0, 0, group.IsOpen ? -90.0f : 0.0f));
}
