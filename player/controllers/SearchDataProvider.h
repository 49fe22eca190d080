#pragma once
// Finds players and alliances by name, a page at a time, and fetches what is public of one player.

#include "app/KelBaseSystem.h"
#include "player/models/PlayerModel.h"
#include "scene/properties/collections/SearchResultProperty.h"

class Command;
class HeroCardInfo;
class PlayerSystem;
namespace Chat {
class IMUserInfo;
}

// A player in a list: of a search, of those who apply to an alliance, of those whom the king may honour.
class SearchResultPlayer : public PlayerModel {
public:
    std::string Abbr, AllianceName;
    bool Online = false;
    int32_t OffLineTime = 0, ApplyTime = 0;  // world seconds
    std::string ApplyMessage;
    bool AdapterGranted = false;  // has got the king's present

    void ParseFrom(const SFSObject& data) override;
    // The time of the last visit; where that isn't told, of the application. 0: online now.
    int32_t AdapterLeaveTime() const {
        if (Online) return 0;
        return OffLineTime >= 1 ? OffLineTime : ApplyTime;
    }
    std::string AdapterAllianceID() const;
};

class SearchDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    template <class T>
    using OnFound = Callback<SearchResultProperty<Ref<T>>>;
    using Heroes = RefList<HeroCardInfo>;
    // With the player's guards and strongest heroes. Live servers may send them for other players.
    using OnPlayer = Callback<Ref<PlayerModel>, Heroes, Heroes>;

    // Pages count from 1.
    void SearchPlayer(const std::string& key, int32_t page, OnFound<SearchResultPlayer> onFound);
    void SearchAlliance(const std::string& key, int32_t page, OnFound<AllianceModel> onFound);
    void SearchPlayerAsChatUser(const std::string& key, OnFound<Chat::IMUserInfo> onFound, int32_t page);

    // With `leadsOn` the reply opens another page, so he waits. An error is shown, and the callback isn't called.
    void RequestPlayerInfo(const std::string& playerUid, OnPlayer onPlayer, bool leadsOn = false);
    // Without a waiting screen. A refusal isn't shown: it answers false, and nobody.
    using OnAnswer = Callback<bool, Ref<PlayerModel>>;
    void RequestPlayerInfo(const std::string& playerUid, OnAnswer onAnswer);
    void RequestPlayerInfoByLocationId(int64_t locationId, OnPlayer onPlayer);
    void RequestSelfStrongsetHeroInfo(Callback<Heroes> onHeroes);

private:
    template <class T>
    void Search(const char* command, const std::string& key, int32_t page, OnFound<T> onFound);
    void RequestDetails(Command command, OnPlayer onPlayer);
};
