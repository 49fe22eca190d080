#include "player/friends/mentors/MasterApprenticeRequestDialog.h"

#include "engine/text/Utf.h"
#include "player/friends/mentors/MasterApprenticePlayerCell.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

void MasterApprenticeRequestDialog::OnBind(Binder& node) {
    node("Title/txt_Title", mLblTitle)("TabBtn", mTabBtn);
    node("SearchNode", mSearchNode)("SearchNode/InputField", mSearchInput);
    node("SearchNode/mBtnSearch", &MasterApprenticeRequestDialog::OnClickSearch);
    node("mLblSplit", mLblSplit)("List/mList", mList)("List/mLblTip", mLblTip);
}

void MasterApprenticeRequestDialog::OnInitializeComponent() {
    Mentors().RequestedPlayers.clear();
    mTabBtn->InitTabs({Lang::GetString("master_49"), Lang::GetString("master_48")});  // "As masters", "As apprentices"
    mTabBtn->onTabChanged.AddListener({this, &MasterApprenticeRequestDialog::OnTabIdxChanged});
}

void MasterApprenticeRequestDialog::ShowSearchView(Role role) {
    mIsSearch = true;
    mRole = role;
    // "Find a master", "Find apprentices"
    mLblTitle->SetText(Lang::GetString(role == Role::Master ? "master_5" : "master_7"));
    // "They would be your master", "They would be your apprentices"
    mLblSplit->SetText(Lang::GetString(role == Role::Master ? "master_26" : "master_27"));
    mLblTip->SetText(Lang::GetString(113911));  // "Nobody was found."
    mTabBtn->SetActive(false);
    SearchFor("");  // everyone who is suitable
}

void MasterApprenticeRequestDialog::ShowRequestView() {
    mIsSearch = false;
    mLblTitle->SetText(Lang::GetString("friend_alliance_list"));  // "Requests"
    mLblTip->SetText(Lang::GetString(138130));                    // "There are no requests."
    mLblSplit->SetActive(false);
    mSearchNode->SetActive(false);
    Mentors().GetRequestList({this, &MasterApprenticeRequestDialog::RefreshPlayerList});
}

void MasterApprenticeRequestDialog::OnTabIdxChanged(int32_t tab) {
    mRole = tab == 0 ? Role::Master : Role::Apprentice;
    RefreshPlayerList();
}

void MasterApprenticeRequestDialog::OnClickSearch() {
    constexpr size_t MIN_KEY_WORD_LENGTH = 3;
    const std::string name = mSearchInput->GetText();
    if (Utf16Length(name) < MIN_KEY_WORD_LENGTH) return ToastOf(Lang::TypeMore, MIN_KEY_WORD_LENGTH);
    SearchFor(name);
}

void MasterApprenticeRequestDialog::SearchFor(const std::string& name) {
    const auto onFound = [this](const MasterApprenticeModel::Players& players) {
        mSearchResultList = players;
        RefreshPlayerList();
    };
    Mentors().SearchPlayer(mRole, name, {this, onFound});
}

void MasterApprenticeRequestDialog::RefreshPlayerList() {
    using Offers = MasterApprenticePlayerCell::Offers;
    MasterApprenticeModel& model = Mentors().MasterApprenticeModel;
    const MasterApprenticeModel::Players players = mIsSearch ? mSearchResultList : model.RequestsOf(mRole);
    mTabBtn->SetRedPoint(0, mRole != Role::Master && !model.MasterRequestList.empty());
    mTabBtn->SetRedPoint(1, mRole != Role::Apprentice && !model.ApprenticeRequestList.empty());
    mLblTip->SetActive(players.empty());
    ShowRows<MasterApprenticePlayerCell>(
        mList, players, [this](MasterApprenticePlayerCell& row, const Ref<MasterApprenticePlayerModel>& player) {
            row.OnDone = {this, &MasterApprenticeRequestDialog::RefreshPlayerList};
            row.ShowView(player, mRole, mIsSearch ? Offers::Request : Offers::Answer);
        });
}
