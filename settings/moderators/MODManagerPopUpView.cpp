/*
 * Shows two tabs: one finds a player by server number and name and names that player a moderator,
 * the other lists the moderators of a chosen server. Requests go through ModController, and
 * PlayerModels are parsed from the replies for the cells. The search leaves its result in
 * mFoundPlayer, without which nobody can be named. The chosen server is kept in
 * ModController::currentSelectServer, which the server cells read to disable their button and the
 * reply handler reads to drop late answers.
 */
#include "settings/moderators/MODManagerPopUpView.h"

#include "foundation/utils/extensions/TypeExtension.h"
#include "player/models/PlayerModel.h"
#include "settings/moderators/ModController.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

// Shows one player, both as the card of the search result and as a row in the list of moderators.
// It stands outside the unnamed namespace because the header declares it for mPlayerCard; inside,
// it would be another type.
class ModPlayerInfoCell : public UIItem {
public:
    void Binding(const Ref<PlayerModel>& player) {
        mHead->SetPlayerInfo(player->Uid, player->PicVer.Value());
        mName->SetText(AsTyped(player->GetFormatedName()));
        mServer->SetText(Lang::GetString(108755) + std::to_string(player->ServerId));  // "VRX-S"
        mLevel->SetText(Format("{0} {1}", Lang::GetString("heroLevel_name"), player->Level.Value()));
        // A maximum of 0 would mean a division by zero, so the bar is empty then. The casts keep
        // the fraction: 30 of 120 gives 0.25.
        mBar->SetValue(
            player->MaxExp > 0 ? static_cast<double>(player->Exp.Value()) / static_cast<double>(player->MaxExp) : 0);
        mExperience->SetText(Format("{0}/{1}", player->Exp.Value(), player->MaxExp));
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("Texts/Top/NameText", mName)("Texts/Top/ServerText", mServer);
        node("Texts/Bottom/mLblLevel", mLevel)("Texts/Bottom/mSprBar", mBar);
        node("Texts/Bottom/mSprBar/Text", mExperience);
    }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mServer, mLevel, mExperience;
    Ref<Slider> mBar;
};

namespace {

// A button for one server. The chosen one can't be clicked, so its list isn't requested twice in a
// row.
class ModServerCell : public UIItem {
public:
    Callback<int32_t> OnSelected;

    void Binding(const Ref<ServerListInfo>& server) {
        // Must come first, as Id() below reads it.
        mShownServer = server;
        mButton->SetButtonText(AsTyped(server->KingdomName()));
        mButton->SetInteractable(Id() != ModController::Instance().currentSelectServer);
    }

private:
    void OnBind(Binder& node) override { node("mSpr", mButton, &ModServerCell::OnClick); }
    int32_t Id() const { return mShownServer->ServerListModelInfo.Id; }
    void OnClick() {
        // Has to be set before OnSelected: the view then refreshes the cells, which compare
        // themselves with it, and later checks the reply against it.
        ModController::Instance().currentSelectServer = Id();
        OnSelected(Id());
    }

    Ref<ServerListInfo> mShownServer;
    Ref<StyledButton> mButton;
};

Ref<PlayerModel> ParsePlayer(const SFSObject& data) {
    Ref<PlayerModel> player = Make<PlayerModel>();
    player->ParseFrom(data);
    return player;
}

}  // namespace

void MODManagerPopUpView::Open(Tab tab) {
    const Ref<MODManagerPopUpView> view = UIManager::CreateActionBarView<MODManagerPopUpView>();
    view->mTabs->Select(static_cast<int32_t>(tab), /*force=*/true);
}

void MODManagerPopUpView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(132009));  // "Name a moderator"
}

void MODManagerPopUpView::OnBind(Binder& node) {
    node("mTabBtns", mTabs)("mNodeTab1Content", mNamingPage)("mNodeTab2Content", mListPage);
    node("mNodeTab1Content/Server/mInputServer", mServerField)("mNodeTab1Content/Name/mInputName", mNameField);
    node("mNodeTab1Content/mNodeSearch", &MODManagerPopUpView::OnClickSearch);
    node("mNodeTab1Content/mPlayerInfoCell", mPlayerCard);
    node("mNodeTab1Content/mBtnBuff", &MODManagerPopUpView::OnClickName);
    node("mNodeTab2Content/mGridTableView", mServers)("mNodeTab2Content/mTableView", mModerators);
}

void MODManagerPopUpView::OnInitializeComponent() {
    // The order must match the Tab enum, Naming = 0 and List = 1, because Open and OnTabChanged
    // convert between the two by number.
    mTabs->InitTabs({Lang::GetString(132009), Lang::GetString(132024)});  // "Name a moderator", "List of moderators"
    mTabs->onTabChanged.AddListener({this, &MODManagerPopUpView::OnTabChanged});
    mPlayerCard->Hide();
    ModController::Instance().currentSelectServer = 0;  // a new window shows no list yet
    RefList<ServerListInfo> servers;
    for (const auto& [id, server] : Systems().WorldMap()->ServerListController().ServerListInfos)
        servers.push_back(server);
    // The cells read currentSelectServer while they are bound, so the reset above has to come
    // before this.
    ShowRows<ModServerCell>(mServers, servers, [this](ModServerCell& cell, const Ref<ServerListInfo>& server) {
        cell.Binding(server);
        cell.OnSelected = {this, &MODManagerPopUpView::OnClickServer};
    });
}

void MODManagerPopUpView::OnTabChanged(int32_t index) {
    const bool isNaming = Tab{index} == Tab::Naming;
    mNamingPage->SetActive(isNaming);
    mListPage->SetActive(!isNaming);
}

// Tells the user about one missing thing at a time, the name first: with both fields empty it asks
// for the name, and for the server only once there is a name. A server number of 0 counts as none.
bool MODManagerPopUpView::CheckServerAndName() const {
    const bool hasName = !mNameField->GetText().empty();
    if (hasName && TypeExtension::ToInt(mServerField->GetText()) != 0) return true;
    ToastOf(hasName ? 132013 : 132014);  // "Enter the number of a kingdom.", "Enter a player's name."
    return false;
}

void MODManagerPopUpView::OnClickSearch() {
    if (!CheckServerAndName()) return;
    const auto onFound = [this](const SFSObject& reply) {
        // Kept for OnClickName. Until another search brings a reply, the earlier player and card
        // stay.
        mFoundPlayer = ParsePlayer(reply);
        mPlayerCard->Show();
        mPlayerCard->Binding(mFoundPlayer);
    };
    ModController::Instance().SendSearchPlayer(TypeExtension::ToInt(mServerField->GetText()), mNameField->GetText(),
                                               {this, onFound});
}

void MODManagerPopUpView::OnClickName() {
    if (!mFoundPlayer) return ToastOf(132012);  // "Find a player first."
    // The player who is named comes from the last search, not from the fields: editing them
    // afterwards changes nobody until a new search succeeds. They must still be filled in.
    if (CheckServerAndName()) ModController::Instance().SendSet(mFoundPlayer->ServerId, mFoundPlayer->Uid);
}

void MODManagerPopUpView::OnClickServer(int32_t serverid) {
    // Binds the visible cells anew, so the clicked server is disabled and the one chosen before
    // can be clicked again.
    mServers->RefreshDisplay();
    // If the request fails, the last server's moderators mustn't stand under this one.
    ShowRows<ModPlayerInfoCell>(mModerators, RefList<PlayerModel>());
    const auto onTold = [this, serverid](const SFSObject& reply) {
        // Replies may come late. After clicks on server 3 and then 5, the answer for 3 finds 5
        // selected and is dropped, instead of filling the list under the wrong server.
        if (serverid != ModController::Instance().currentSelectServer) return;
        RefList<PlayerModel> moderators;
        for (const SFSValue& each : reply.GetSFSArray("result"))
            moderators.push_back(ParsePlayer(each.As<SFSObject>()));
        ShowRows<ModPlayerInfoCell>(mModerators, moderators);
    };
    ModController::Instance().SendGetServerModInfo(serverid, {this, onTold});
}
