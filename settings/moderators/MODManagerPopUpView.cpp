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

class ModPlayerInfoCell : public UIItem {
public:
    void Binding(const Ref<PlayerModel>& player) {
        mHead->SetPlayerInfo(player->Uid, player->PicVer.Value());
        mName->SetText(AsTyped(player->GetFormatedName()));
        mServer->SetText(Lang::GetString(108755) + std::to_string(player->ServerId));  // "VRX-S"
        mLblLevel->SetText(Format("{0} {1}", Lang::GetString("heroLevel_name"), player->Level.Value()));
        mBar->SetValue(
            player->MaxExp > 0 ? static_cast<double>(player->Exp.Value()) / static_cast<double>(player->MaxExp) : 0);
        mLblExp->SetText(Format("{0}/{1}", player->Exp.Value(), player->MaxExp));
    }

private:
    void OnBind(Binder& node) override {
        node("PlayerHead", mHead)("Texts/Top/NameText", mName)("Texts/Top/ServerText", mServer);
        node("Texts/Bottom/mLblLevel", mLblLevel)("Texts/Bottom/mSprBar", mBar);
        node("Texts/Bottom/mSprBar/Text", mLblExp);
    }

    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mServer, mLblLevel, mLblExp;
    Ref<Slider> mBar;
};

namespace {

class ModServerCell : public UIItem {
public:
    Callback<int32_t> ClickCallBack;

    void Binding(const Ref<ServerListInfo>& server) {
        mData = server;
        mSpr->SetButtonText(AsTyped(server->KingdomName()));
        mSpr->SetStyle(IsSelected() ? ButtonStyleEnum::LargeButtonNormalBlue
                                    : ButtonStyleEnum::LargeButtonNormalYellow);
    }

private:
    void OnBind(Binder& node) override { node("mSpr", mSpr, &ModServerCell::ClickCell); }
    int32_t Id() const { return mData->ServerListModelInfo.Id; }
    bool IsSelected() const { return Id() == ModController::Instance().currentSelectServer; }
    void ClickCell() {
        if (IsSelected()) return;
        ModController::Instance().currentSelectServer = Id();
        ClickCallBack(Id());
    }

    Ref<ServerListInfo> mData;
    Ref<StyledButton> mSpr;
};

Ref<PlayerModel> ParsePlayer(const SFSObject& data) {
    Ref<PlayerModel> player = Make<PlayerModel>();
    player->ParseFrom(data);
    return player;
}

}  // namespace

void MODManagerPopUpView::Open(int32_t tab) {
    UIManager::CreateActionBarView<MODManagerPopUpView>()->mTabBtns->Select(tab, /*force=*/true);
}

void MODManagerPopUpView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(132009));  // "Name a moderator"
}

void MODManagerPopUpView::OnBind(Binder& node) {
    node("mTabBtns", mTabBtns)("mNodeTab1Content", mNodeTab1Content)("mNodeTab2Content", mNodeTab2Content);
    node("mNodeTab1Content/Server/mInputServer", mInputServer)("mNodeTab1Content/Name/mInputName", mInputName);
    node("mNodeTab1Content/mNodeSearch", &MODManagerPopUpView::OnSearchClick);
    node("mNodeTab1Content/mPlayerInfoCell", mPlayerInfoCell);
    node("mNodeTab1Content/mBtnBuff", &MODManagerPopUpView::OnBottomBtnClick);
    node("mNodeTab2Content/mGridTableView", mGridTableView)("mNodeTab2Content/mTableView", mTableView);
}

void MODManagerPopUpView::OnInitializeComponent() {
    mTabBtns->InitTabs({Lang::GetString(132009), Lang::GetString(132024)});  // "Name a moderator", "List of moderators"
    mTabBtns->onTabChanged.AddListener({this, &MODManagerPopUpView::OnTabClick});
    mPlayerInfoCell->Hide();
    ModController::Instance().currentSelectServer = 0;  // a new window shows no list yet
    RefList<ServerListInfo> servers;
    for (const auto& [id, server] : Systems().WorldMap()->ServerListController().ServerListInfos)
        servers.push_back(server);
    ShowRows<ModServerCell>(mGridTableView, servers, [this](ModServerCell& cell, const Ref<ServerListInfo>& server) {
        cell.Binding(server);
        cell.ClickCallBack = {this, &MODManagerPopUpView::OnServerCellClick};
    });
}

void MODManagerPopUpView::OnTabClick(int32_t index) {
    mNodeTab1Content->SetActive(index == 0);
    mNodeTab2Content->SetActive(index != 0);
}

bool MODManagerPopUpView::CheckServerAndName() const {
    const bool hasName = !mInputName->GetText().empty();
    if (hasName && TypeExtension::ToInt(mInputServer->GetText()) != 0) return true;
    ToastOf(hasName ? 132013 : 132014);  // "Enter the number of a kingdom.", "Enter a player's name."
    return false;
}

void MODManagerPopUpView::OnSearchClick() {
    if (!CheckServerAndName()) return;
    const auto onFound = [this](const SFSObject& reply) {
        mUserInfoModel = ParsePlayer(reply);
        mPlayerInfoCell->Show();
        mPlayerInfoCell->Binding(mUserInfoModel);
    };
    ModController::Instance().SendSearchPlayer(TypeExtension::ToInt(mInputServer->GetText()), mInputName->GetText(),
                                               {this, onFound});
}

void MODManagerPopUpView::OnBottomBtnClick() {
    if (!mUserInfoModel) return ToastOf(132012);  // "Find a player first."
    if (CheckServerAndName()) ModController::Instance().SendSet(mUserInfoModel->ServerId, mUserInfoModel->Uid);
}

void MODManagerPopUpView::OnServerCellClick(int32_t serverid) {
    mGridTableView->RefreshDisplay();
    // If the request fails, the last server's moderators mustn't stand under this one.
    ShowRows<ModPlayerInfoCell>(mTableView, RefList<PlayerModel>());
    const auto onTold = [this, serverid](const SFSObject& reply) {
        if (serverid != ModController::Instance().currentSelectServer) return;
        RefList<PlayerModel> moderators;
        for (const SFSValue& each : reply.GetSFSArray("result"))
            moderators.push_back(ParsePlayer(each.As<SFSObject>()));
        ShowRows<ModPlayerInfoCell>(mTableView, moderators);
    };
    ModController::Instance().SendGetServerModInfo(serverid, {this, onTold});
}
