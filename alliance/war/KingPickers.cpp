// Where the king picks a player, for an office or for a grant to one player.

#include "alliance/views/join/AllianceInviteView.h"
#include "alliance/war/WarViewParts.h"
#include "config/combat/HeroSkillTables.h"
#include "player/controllers/SearchDataProvider.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

namespace {
namespace KingPickers {

// The members of his alliance come first, then all players of the kingdom.
class PlayerOfKingdomPicker : public AllianceInviteView {
protected:
    static WorldMapThroneController& Throne() { return Systems().WorldMap()->ThroneController(); }

    // mSkipsKing has to be set before the view asks for its data, since RequestData hands it on
    // with the request for members.
    void ShowPlayers(const std::string& title, bool skipsKing) {
        mTitle->SetText(title);
        mBtnRecruit->GetNode()->SetActive(false);
        SetOfflineDisplay(false);
        mSkipsKing = skipsKing;
        ShowView();
    }

private:
    // The first call asks for the members and starts the search from their reply. Later calls, be
    // it a further page or a new key, go straight to the search with no members in front.
    void RequestData(const std::string& key, int32_t page, AllianceManager::OnPlayers onResult) override {
        const auto onMembers = [this, key, page, onResult](const Ref<AllianceMemberListData>& members) {
            SearchKingdom(key, page, members->GetSearchResultPlayers(), onResult);
        };
        // The exchange returns the old flag, so this is true on the first call alone. The flag is
        // set even if the request below isn't sent, and members aren't asked for a second time.
        const bool needsMembers = !std::exchange(mHasMembers, true);
        // A false result from the request is taken to mean that onMembers won't come, so the
        // search starts here without members. Otherwise it must wait, or the page would be
        // answered twice.
        if (!needsMembers ||
            !Systems().Chat()->NetManager.NetRequestGetAllianceMemberList({this, onMembers}, mSkipsKing))
            SearchKingdom(key, page, {}, onResult);
    }

    void SearchKingdom(const std::string& key, int32_t page, const RefList<SearchResultPlayer>& first,
                       AllianceManager::OnPlayers onResult) {
        const auto onFound = [this, page, first, onResult](const RefList<SearchResultPlayer>& found, int64_t total) {
            RefList<SearchResultPlayer> all = first;
            all.insert(all.end(), found.begin(), found.end());
            // Page 1 fixes how many rows stand beside the search's own. With 30 members and a
            // total of 200, page 1 reports 230. Page 2 brings no members but must still report
            // 230, so it leaves the number alone. A new search from page 1, now without members,
            // sets it back to 0.
            if (page == 1) mBesideSearch = std::ssize(first);
            onResult(all, total + mBesideSearch);
        };
        Alliances::System().AllianceMgr.RequestWorldSearchUserCommand(key, page, {this, onFound});
    }

    bool mSkipsKing = false, mHasMembers = false;
    int64_t mBesideSearch = 0;  // members, whom the search's total lacks
};

class KingAppointView : public PlayerOfKingdomPicker {
public:
    // The office is kept as a member because both the question in OnClickCell and the command
    // after it need it.
    void ShowOffice(const OfficeConfigLine& office) {
        mOffice = office;
        ShowPlayers(Lang::GetString("110069") + ": " + Lang::GetString(office.Name), /*skipsKing=*/true);  // "Appoint"
    }

private:
    // Nothing is sent until he confirms. The uid is copied into the callback, so it doesn't depend
    // on the row, and the page closes right after sending, without waiting for a reply.
    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        const auto appoint = [this, uid = player->Uid] {
            Throne().SendAppoint(uid, std::to_string(mOffice.Id));
            Close();
        };
        // "Make {0} your {1}?"
        UIManager::CreateConfirmAlert(
            Format(Lang::GetString("110083"), AsTyped(player->Name.Value()), Lang::GetString(mOffice.Name)),
            {this, appoint});
    }

    OfficeConfigLine mOffice;
};

class ThroneBuffChooseView : public PlayerOfKingdomPicker {
public:
    void ShowBuff(const Ref<KingBuffModel>& buff) {
        mBuff = buff;
        ShowPlayers(Lang::GetString("throneopt_buff_office"), /*skipsKing=*/false);
    }

private:
    // Who has this buff isn't known here.
    void SortList() override {
        // Those already granted something move to the end, and the order within both groups stays.
        // A, B, C, D with A and C granted become B, D, A, C.
        std::ranges::stable_partition(mSearchResultList, [](const auto& player) { return !player->AdapterGranted; });
    }

    void OnClickCell(const Ref<SearchResultPlayer>& player) override {
        // The page stays open for further grants.
        const auto grant = [buff = mBuff, uid = player->Uid] {
            // Buff and uid were both taken at the tap, so the confirmed grant is the one that the
            // question named.
            Throne().SendKingBuff(std::to_string(buff->Config->Id), uid);
        };
        UIManager::CreateConfirmAlert(Format(Lang::GetString("throneopt_buff_use_tip"), AsTyped(player->Name.Value()),
                                             Lang::GetString(mBuff->Config->Name)),
                                      {this, grant});
    }

    Ref<KingBuffModel> mBuff;
};

}  // namespace KingPickers
}  // namespace

// The view is opened first, as ShowOffice already writes to its title and button.
void AllianceSystem::ShowKingAppointView(const OfficeConfigLine& office) {
    Alliances::OpenView<KingPickers::KingAppointView>()->ShowOffice(office);
}

void AllianceSystem::ShowThroneBuffView(const Ref<KingBuffModel>& model) {
    Alliances::OpenView<KingPickers::ThroneBuffChooseView>()->ShowBuff(model);
}
