/*
 * Lets the king pick a player and, once he has confirmed, gives that player an office or a buff.
 * The shared picker fills the list: it asks for the members of the alliance once, and then pages
 * through the world search, shifting page numbers and totals to make room for them. The two views
 * add what a tap on a player sends. Each must know its office or buff before the players are
 * shown, so it is stored first.
 */
#include "worldmap/kingdom/KingPickers.h"

#include "alliance/views/AllianceViewParts.h"
#include "config/combat/HeroSkillTables.h"
#include "player/controllers/SearchDataProvider.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {
namespace KingPickers {

WorldMapThroneController& Throne() { return Systems().WorldMap()->ThroneController(); }

class KingAppointView : public PlayerOfKingdomPicker {
public:
    void ShowOffice(const OfficeConfigLine& office) {
        // A copy, so the caller's row needn't outlive the page.
        mOffice = office;
        ShowPlayers(Lang::GetString("110069") + ": " + Lang::GetString(office.Name), /*skipsKing=*/true);  // "Appoint"
    }

private:
    void SortList() override {}  // presents don't matter here
    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        const auto appoint = [this, uid = player->Uid] {
            // An appointment ends the page at once, without waiting for the reply.
            Throne().SendAppoint(uid, std::to_string(mOffice.Id));
            Close();
        };
        // "Make {0} your {1}?"
        UIManager::CreateConfirmAlert(
            Lang::GetString("110083", AsTyped(player->Name.Value()), Lang::GetString(mOffice.Name)), {this, appoint});
    }

    OfficeConfigLine mOffice;
};

class ThroneBuffChooseView : public PlayerOfKingdomPicker {
public:
    void ShowBuff(const Ref<KingBuffModel>& buff) {
        // Its Config must be set, as KindomOfficerModel::BuffOf does, because both the question
        // and the request read it.
        mBuff = buff;
        ShowPlayers(Lang::GetString("throneopt_buff_office"));
    }

private:
    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        // The page stays open for further grants.
        const auto grant = [buff = mBuff, uid = player->Uid] {
            // The id comes from the config row: a buff that isn't on offer has a model whose own
            // Id was never filled.
            Throne().SendKingBuff(std::to_string(buff->Config->Id), uid);
        };
        UIManager::CreateConfirmAlert(Lang::GetString("throneopt_buff_use_tip", AsTyped(player->Name.Value()),
                                                      Lang::GetString(mBuff->Config->Name)),
                                      {this, grant});
    }

    Ref<KingBuffModel> mBuff;
};

}  // namespace KingPickers
}  // namespace

void PlayerOfKingdomPicker::ShowPlayers(const std::string& title, bool skipsKing) {
    mTitle->SetText(title);
    mRecruitButton->SetActive(false);
    SetOfflineDisplay(false);
    // Set before ShowView, so that the first request for members already knows whether to leave
    // out the king.
    mSkipsKing = skipsKing;
    ShowView();
}

void PlayerOfKingdomPicker::SortList() {
    // Stable, so both groups keep their order: with A and C granted, A B C D becomes B D A C.
    std::ranges::stable_partition(mFound, [](const auto& player) { return !player->AdapterGranted; });
}

// Delivers one page of the list. With 30 members and 200 players found, page 1 holds the members,
// page 2 is page 1 of the search, and its total is given as 230.
void PlayerOfKingdomPicker::RequestData(const std::string& key, int32_t page, AllianceManager::OnPlayers onResult) {
    const auto onMembers = [this, onResult](const Ref<AllianceMemberListData>& members) {
        // Stored before the result is passed on and more is requested, because the pages that
        // follow are shifted by it.
        mMemberCount = std::ssize(members->AllianceMemberList);
        onResult(members->GetSearchResultPlayers(), *mMemberCount);
        RequestMore();
    };
    // A list that starts again has no members in front, as they are asked for only once. Dropping
    // the count makes its pages those of the search.
    if (page == 1) mMemberCount.reset();
    if (!mHasAskedMembers) {
        mHasAskedMembers = true;
        // If the request can't be sent, the code goes on to the search, whose pages then aren't
        // shifted.
        const bool isSent = Systems().Chat()->NetManager.NetRequestGetAllianceMemberList({this, onMembers}, mSkipsKing);
        if (isSent) return;
    }
    // The search's pages and total lack the members.
    const bool isAfterMembers = mMemberCount && key.empty();
    // A search by key doesn't count the members, even if they were listed before.
    const int64_t listedBefore = isAfterMembers ? *mMemberCount : 0;
    // The count is copied, so a reply that is still on its way keeps its own total when a new list
    // resets mMemberCount.
    const auto onFound = [listedBefore, onResult](const RefList<SearchResultPlayer>& found, int64_t total) {
        onResult(found, total + listedBefore);
    };
    Alliances::System().AllianceMgr.RequestWorldSearchUserCommand(key, isAfterMembers ? page - 1 : page,
                                                                  {this, onFound});
}

void AllianceSystem::ShowKingAppointView(const OfficeConfigLine& office) {
    Alliances::OpenView<KingPickers::KingAppointView>()->ShowOffice(office);
}

void AllianceSystem::ShowThroneBuffView(const Ref<KingBuffModel>& model) {
    Alliances::OpenView<KingPickers::ThroneBuffChooseView>()->ShowBuff(model);
}
