/*
 * Serves as two dialogs in one: a search for players to ask, and the list of requests to answer.
 * The caller opens it and then calls ShowSearchView or ShowRequestView, which sets the mode and
 * starts loading. Both end in ShowPlayers, which draws the found players or the model's requests
 * for the current role, and runs again after a change of tabs or a finished action.
 */
#include "player/friends/mentors/MasterApprenticeRequestDialog.h"

#include "engine/text/Utf.h"
#include "player/friends/mentors/MasterApprenticePlayerCell.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

void MasterApprenticeRequestDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("TabBtn", mTabs);
    node("SearchNode", mSearchPart)("SearchNode/InputField", mSearchInput);
    node("SearchNode/mBtnSearch", &MasterApprenticeRequestDialog::OnClickSearch);
    node("mLblSplit", mHeading)("List/mList", mPlayers)("List/mLblTip", mEmptyHint);
}

void MasterApprenticeRequestDialog::OnInitializeComponent() {
    // The record of who was asked lasts as long as one opening of the dialog, so a new one lets
    // him ask the same players again.
    Mentors().RequestedPlayers.clear();
    mTabs->InitTabs({Lang::GetString("master_49"), Lang::GetString("master_48")});  // "As masters", "As apprentices"
    mTabs->onTabChanged.AddListener({this, &MasterApprenticeRequestDialog::OnTabChanged});
}

void MasterApprenticeRequestDialog::ShowSearchView(Role role) {
    // The mode and the role come first, because SearchFor sends the role and ShowPlayers reads
    // both.
    mIsSearch = true;
    mRole = role;
    // "Find a master", "Find apprentices"
    mTitle->SetText(Lang::GetString(role == Role::Master ? "master_5" : "master_7"));
    // "Possible masters", "Possible apprentices"
    mHeading->SetText(Lang::GetString(role == Role::Master ? "master_26" : "master_27"));
    mEmptyHint->SetText(Lang::GetString(113911));  // "Nobody was found."
    mTabs->SetActive(false);
    SearchFor("");  // everyone who is suitable
}

void MasterApprenticeRequestDialog::ShowRequestView() {
    mIsSearch = false;
    mTitle->SetText(Lang::GetString("friend_alliance_list"));  // "Requests"
    mEmptyHint->SetText(Lang::GetString(138130));              // "There are no requests."
    mHeading->SetActive(false);
    mSearchPart->SetActive(false);
    Mentors().GetRequestList({this, &MasterApprenticeRequestDialog::ShowPlayers});
}

void MasterApprenticeRequestDialog::OnTabChanged(int32_t tab) {
    mRole = tab == MastersTab ? Role::Master : Role::Apprentice;
    // The requests for both roles are in the model already, so a change of tabs only draws again.
    ShowPlayers();
}

void MasterApprenticeRequestDialog::OnClickSearch() {
    constexpr size_t MIN_KEY_WORD_LENGTH = 3;
    const std::string name = mSearchInput->GetText();
    // Characters are counted in UTF-16 units, not bytes: "Zë" takes 3 bytes in UTF-8 but counts as
    // 2 and is refused. The first search, with an empty name, calls SearchFor directly and skips
    // this test.
    if (Utf16Length(name) < MIN_KEY_WORD_LENGTH) return ToastOf(Lang::TypeMore, MIN_KEY_WORD_LENGTH);
    SearchFor(name);
}

void MasterApprenticeRequestDialog::SearchFor(const std::string& name) {
    const auto onFound = [this](const MasterApprenticeModel::Players& players) {
        // The result is kept so that the list can be drawn again after a request without another
        // search.
        mFoundPlayers = players;
        ShowPlayers();
    };
    Mentors().SearchPlayer(mRole, name, {this, onFound});
}

void MasterApprenticeRequestDialog::ShowPlayers() {
    using Offers = MasterApprenticePlayerCell::Offers;
    MasterApprenticeModel& model = Mentors().MasterApprenticeModel;
    const MasterApprenticeModel::Players players = mIsSearch ? mFoundPlayers : model.RequestsOf(mRole);
    // A dot marks only the tab that is not chosen, since the requests of the chosen one are in
    // view.
    mTabs->SetRedPoint(MastersTab, mRole != Role::Master && !model.MasterRequestList.empty());
    mTabs->SetRedPoint(ApprenticesTab, mRole != Role::Apprentice && !model.ApprenticeRequestList.empty());
    mEmptyHint->SetActive(players.empty());
    ShowRows<MasterApprenticePlayerCell>(
        mPlayers, players, [this](MasterApprenticePlayerCell& row, const Ref<MasterApprenticePlayerModel>& player) {
            // Drawing the whole list again updates the request buttons, or reads the remaining
            // requests from the model.
            row.OnDone = {this, &MasterApprenticeRequestDialog::ShowPlayers};
            row.ShowView(player, mRole, mIsSearch ? Offers::Request : Offers::Answer);
        });
}
