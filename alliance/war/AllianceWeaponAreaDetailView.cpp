// A class of territory/TerritoryViews.h.
#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "app/specs/GameHelpSpec.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/combat/ArmsTables.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/lists/StayInPlace.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/WorldMapTerritoryController.h"

namespace {
namespace Garrisons {

using Member = AreaMarchTeamMemberModel;

// The map shows his own kingdom, and his city is there.
bool IsAtHome() {
    // Both halves are needed: he may be in his own kingdom while the map looks at another one, and
    // then the garrison can't be asked for or called back from here.
    return !User().IsInAnyCrossServerState() && Systems().WorldMap()->NavigateController().IsLookAtCurrentBattleField();
}

std::string TipOf(Member::TipType type) {
    switch (type) {
        case Member::TipType::ToBuild: return Lang::GetString("115328");     // "Send troops to build"
        case Member::TipType::ToGuard: return Lang::GetString("115330");     // "Send troops to guard"
        case Member::TipType::ToFix: return Lang::GetString("115329");       // "Send troops to repair"
        case Member::TipType::MaxSoldier: return Lang::GetString("115403");  // "The garrison is full."
        // A place that invites to nothing, such as one with TipType::None, gets an empty text.
        default: return "";
    }
}

class AreaDetailLine : public UIItem {
public:
    void Binding(const AllianceWeaponAreaDetailViewAdapter::Line& line) {
        mCaption->SetText(line.Caption);
        mValue->SetText(line.Value);
    }

private:
    void OnBind(Binder& node) override { node("Caption", mCaption)("Value", mValue); }

    Ref<StyledText> mCaption, mValue;
};

// A place that a member can take.
class AllianceWeaponFreePlaceCell : public UIItem {
public:
    Callback<> JoinCallback;  // called when he starts to choose his troops

    void Binding(const Ref<Member>& place) {
        mPlace = place;
        mTip->SetText(TipOf(place->TipString));
    }

private:
    void OnBind(Binder& node) override {
        node("m_tipTxt", mTip)("m_joinNode", &AllianceWeaponFreePlaceCell::OnClickJoin);
    }

    void OnClickJoin() {
        // A full garrison comes before the level check, so he isn't told to raise a building for a
        // place he couldn't take anyway.
        if (mPlace->TipString == Member::TipType::MaxSoldier) return ToastOf("115403");  // "The garrison is full."
        const std::string& needed = Tuning().AllianceTerritory1.K9;
        // The level itself is enough: if K9 were "10", a base of level 9 would get the alert and
        // one of level 10 would go on.
        if (BaseLevel() < NumberOrZero(needed)) {
            UIManager::CreateConfirmAlert(Lang::GetString("115548", needed));  // "Your Command Centre must be level..."
            return;
        }
        WorldMapSystem& map = *Systems().WorldMap();
        map.ShowHeroMarchView(mPlace->TileModel, map.MarchController().GetDefaultMarchMethod(mPlace->TileModel));
        // Comes last because it closes the page that this row belongs to.
        JoinCallback();
    }

    Ref<Member> mPlace;
    Ref<StyledText> mTip;
};

class AllianceWeaponAreaDetailCell : public UIItem {
public:
    Callback<> OnSelect, DismissCallback;

    // Has to agree with what ShowMember shows, or the open part would be cut off or leave a gap.
    // Soldiers stand two in a row, rounded up: five kinds make (5 + 1) / 2 = 3 rows, so 116 + 300
    // = 416. Heroes bring that to 540, and the dismiss button to 624.
    static float HeightFor(const Member& member, bool isOpen) {
        constexpr float foldedHeight = 116, heroesHeight = 124, soldierRowHeight = 100, buttonHeight = 84;
        if (!isOpen) return foldedHeight;
        const MassMarchTeamMemberModel& march = *member.MassMarchTeamMemberModel;
        const size_t soldierRows = (TroopParts::Known(march.Soldiers).size() + 1) / 2;
        float height = foldedHeight + soldierRowHeight * static_cast<float>(soldierRows);
        if (!TroopParts::SeenCardsOf(march.Heroes).empty()) height += heroesHeight;
        if (member.CanDismiss) height += buttonHeight;
        return height;
    }

    void ShowMember(const Member& member, bool isOpen) {
        const MassMarchTeamMemberModel& march = *member.MassMarchTeamMemberModel;
        const auto kind = ArmsConfig::GetDataById(march.GetMaxCountArmyID());
        // An army id without a config entry hides the icon, so the row never shows a picture left
        // from another troop.
        mIcon->SetActive(bool(kind));
        if (kind) Alliances::ShowIcon(mIcon, kind->GetHeadIcon());
        mName->SetText(AsTyped(march.Name));
        mCount->SetText(Format("{0}: {1:N0}", Lang::GetString(Lang::Troops), march.TotalTroops));
        mState->SetText(member.StateString);
        Alliances::TurnArrow(mArrow, isOpen);

        // A folded row passes nullptr and so has no troop to show; its height leaves no room for
        // one.
        TroopParts::ShowTroop(*this, mHeroes, mSoldiers, isOpen ? &march : nullptr);
        mDismissButton->SetActive(isOpen && member.CanDismiss);
    }

private:
    void OnBind(Binder& node) override {
        // The lambda looks up OnSelect when the row is pressed, so the callback can be set or
        // replaced after the nodes are bound. The dismiss button works the same way.
        node("m_moveNode", [this] { OnSelect(); });
        node("m_moveNode/m_icon", mIcon)("m_moveNode/Texts/m_nameTxt", mName)("m_moveNode/Texts/m_armyNum", mCount);
        node("m_moveNode/Texts/m_statusTxt", mState)("m_moveNode/m_arrow", mArrow);
        node("HeroHorizontalLayout", mHeroes)("ArmyGridLayout", mSoldiers);
        node("DismissBtn", mDismissButton, [this] { DismissCallback(); });
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mName, mCount, mState;
    Ref<Node> mArrow, mHeroes, mSoldiers, mDismissButton;
};

}  // namespace Garrisons
}  // namespace

using namespace Garrisons;

void AllianceWeaponAreaDetailView::Open(const Ref<AllianceWeaponAreaDetailViewAdapter>& adapter) {
    Alliances::OpenView<AllianceWeaponAreaDetailView>()->ShowView(adapter);
}

void AllianceWeaponAreaDetailView::OnCLickedHelpItem() {
    GameHelpSpec::ShowSingleFAQByHelpLinkId(mAdapter->GetHelpLinkId());
}

void AllianceWeaponAreaDetailView::OnBind(Binder& node) {
    node("m_NodeUp/Row/m_layer3D", mModel)("m_NodeUp/Row/Texts/State/m_statLabel", mState);
    node("m_NodeUp/m_tipsLabel", mTips);
    node("m_NodeUp/Row/Texts/detailInfos", mLines)("m_listContainer", mMemberRows);
    // The callback is fetched from the adapter at each press, as it may change while the page is
    // open. It can be null, which is why UpdateLines hides this button, and disables the withdraw
    // button, when there is none.
    node("m_NodeUp/Row/Texts/State/m_btnHelp2", mHelpButton, [this] { mAdapter->GetHelpBtnCallback()(); });
    node("m_withdrawBtn", mWithdrawButton, [this] { mAdapter->GetWithDrawBtnCallback()(); });
}

void AllianceWeaponAreaDetailView::ShowView(const Ref<AllianceWeaponAreaDetailViewAdapter>& adapter) {
    // Must be set first, since everything below reads the adapter.
    mAdapter = adapter;
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, AsTyped(adapter->GetTitle()));
    mModel->ShowModel(adapter->Get3DModel());
    // Called once directly, because the timer's first tick comes only after a second. The timer
    // belongs to the page's disposables and ends with them.
    UpdateLines();
    Timer::Every(1, {this, &AllianceWeaponAreaDetailView::UpdateLines}).AddTo(Disposables());
    // Away from home the list is hidden and never asked for, while the lines above it still go on
    // being renewed.
    mMemberRows->SetActive(IsAtHome());
    if (IsAtHome()) RequestMembers();
}

void AllianceWeaponAreaDetailView::RequestMembers() {
    WorldMapTerritoryController::SendAllianceTerritoryDetailCommand(mAdapter->GetModel()->LocationId,
                                                                    {this, &AllianceWeaponAreaDetailView::ShowMembers});
}

void AllianceWeaponAreaDetailView::UpdateLines() {
    std::vector<AllianceWeaponAreaDetailViewAdapter::Line> lines = mAdapter->GetTroopLines();
    // Defence and time are put ahead of the troop lines, then the lines without a value are
    // dropped. An adapter that keeps the default for both and gives two filled troop lines ends up
    // with two lines, not four.
    lines.insert(lines.begin(), {mAdapter->GetDefLine(), mAdapter->GetTimeLine()});
    std::erase_if(lines, [](const auto& line) { return line.Value.empty(); });
    ShowItems<AreaDetailLine>(mLines, lines);
    mState->SetText(mAdapter->GetStatText());
    mState->SetColorOverride(mAdapter->GetStatTextStyleEnum());
    mTips->SetText(mAdapter->GetTipsLableText());
    mHelpButton->SetActive(bool(mAdapter->GetHelpBtnCallback()));
    mWithdrawButton->SetButtonText(mAdapter->GetButtonLabelText());
    // Renewed every second, so the button follows when the map turns to another kingdom or the
    // adapter's callback comes or goes.
    mWithdrawButton->SetInteractable(IsAtHome() && mAdapter->GetWithDrawBtnCallback());
}

void AllianceWeaponAreaDetailView::ShowMembers(const SFSObject& reply) {
    RefList<MassMarchTeamMemberModel> marches;
    reply.Take("army", marches);
    // The reply replaces the whole list. Which row is open survives this, as mOpenMember remembers
    // the march's uuid and not a position.
    mMembers.clear();
    const bool mayDismiss = mAdapter->CanDismiss();
    for (const Ref<MassMarchTeamMemberModel>& march : marches) {
        if (march->Soldiers.empty()) continue;  // live servers may list such a troop; ours doesn't
        const auto& member = mMembers.emplace_back(Make<Member>(mAdapter->GetModel()));
        member->MassMarchTeamMemberModel = march;
        // "The troops are still on their way."
        member->StateString = TimeHelper::GetWorldTimestampInSec() < march->ArrivalTime ? Lang::GetString("115351")
                                                                                        : mAdapter->GetStatText();
        // Three conditions together: his rank allows it, the troops aren't his own, and they
        // belong to his own alliance.
        member->CanDismiss =
            mayDismiss && march->Uid != Me().Uid && march->AllianceId == AllianceMemberCtrl::GetOwnAllianceID();
    }
    UpdateLines();
    ShowGarrison();
}

void AllianceWeaponAreaDetailView::ShowGarrison() {
    RowList rows;
    // Members go first, because AddFreePlaces fills up from the number of rows already there. Only
    // mMembers is read, so folding a row or dismissing a member can redraw the list without asking
    // the server.
    for (const Ref<Member>& member : mMembers) AddMemberRow(rows, member);
    if (mAdapter->ShowTableView()) AddFreePlaces(rows);
    ShowRows(mMemberRows, rows);
}

void AllianceWeaponAreaDetailView::AddMemberRow(RowList& rows, const Ref<Member>& member) {
    const std::string uuid = member->MassMarchTeamMemberModel->Uuid;
    const bool isOpen = mOpenMember == uuid;
    // The row's index is the count before it is added: 0 for the first member, 1 for the next. It
    // tells StayInPlace which row to hold still while the list is built anew.
    const auto select = [this, uuid, isOpen, index = rows.Count()] {
        // There is one open member at most, so opening a row folds the one that was open before.
        mOpenMember = isOpen ? "" : uuid;
        StayInPlace(*mMemberRows, index, {this, &AllianceWeaponAreaDetailView::ShowGarrison});
    };
    // Captures copies, since the row may be filled after this method has returned; the copied Ref
    // keeps the member alive until then.
    rows.Add<AllianceWeaponAreaDetailCell>([=, this](AllianceWeaponAreaDetailCell& row) {
            row.OnSelect = {this, select};
            row.DismissCallback = {this, [this, uuid] { Dismiss(uuid); }};
            row.ShowMember(*member, isOpen);
        })
        .Height(AllianceWeaponAreaDetailCell::HeightFor(*member, isOpen));
}

void AllianceWeaponAreaDetailView::AddFreePlaces(RowList& rows) {
    const auto place = Make<Member>(mAdapter->GetModel());
    place->TipString = mAdapter->GetMarchTipText();
    // With room for 5 and 2 members there, 3 free places are added; with 5 or more members, none.
    // All of them share the one place object, as they differ in nothing.
    while (rows.Count() < mAdapter->GetMaxPlayerCount())
        rows.Add<AllianceWeaponFreePlaceCell>([this, place](AllianceWeaponFreePlaceCell& row) {
            row.JoinCallback = {this, [this] { Close(); }};
            row.Binding(place);
        });
}

// The members are asked for whatever the reply is: if the server refuses, the dismissed one is still there.
void AllianceWeaponAreaDetailView::Dismiss(const std::string& uuid) {
    constexpr double secondsUntilGone = 0.5;
    WorldMapTerritoryController::SendDismissCommand(uuid);
    // Taken out at once, so that the press has a visible effect before the server has answered.
    std::erase_if(mMembers, [&](const auto& member) { return member->MassMarchTeamMemberModel->Uuid == uuid; });
    // Use uuid only above this line: it refers to the copy inside the pressed row's callback,
    // which may go when the rows are rebuilt.
    ShowGarrison();
    // The pause gives the server time to carry out the dismissal; asked at once, it could still
    // list the troop. If the page is closed meanwhile, its disposables drop the request.
    Timer::After(secondsUntilGone, {this, &AllianceWeaponAreaDetailView::RequestMembers}).AddTo(Disposables());
}
