#include "player/controllers/SearchDataProvider.h"

#include "alliance/core/AllianceModel.h"
#include "app/KelSystemManager.h"
#include "engine/core/Log.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/rules/HeroSpec.h"
#include "net/Command.h"
#include "social/chat/ChatSystem.h"
#include "worldmap/core/WorldMapCommands.h"

namespace {

template <class T>
Ref<T> ModelOf(const SFSObject& data) {
    if constexpr (std::is_same_v<T, Chat::IMUserInfo>) {
        return T::FromSearchResult(data);
    } else {
        Ref<T> model = Make<T>();
        model->ParseFrom(data);
        return model;
    }
}

RefList<HeroCardInfo> HeroesOf(const SFSObject& reply, const char* key) {
    return reply.ContainsKey(key) ? HeroSpec::Parse2HeroList(reply.GetSFSArray(key)) : RefList<HeroCardInfo>();
}

}  // namespace

void SearchResultPlayer::ParseFrom(const SFSObject& data) {
    PlayerModel::ParseFrom(data);
    if (data.ContainsKey("abbr")) data.Read("abbr", Abbr).Read("alliancename", AllianceName);
    data.Take("playerId", Uid).Take("playerName", Name).Take("online", Online).Take("message", ApplyMessage);
    data.TakeSeconds("offLineTime", OffLineTime).TakeSeconds("applyTime", ApplyTime);
    if (SFSValue present = data.GetData("kingPresent")) AdapterGranted = present.ToInt() != -1;
}

std::string SearchResultPlayer::AdapterAllianceID() const { return IsInAlliance() ? Alliance->UId : ""; }

template <class T>
void SearchDataProvider::Search(const char* command, const std::string& key, int32_t page, OnFound<T> onFound) {
    if (key.empty()) Log::Error("search key cannot be null or empty!");
    if (page < 1) Log::Error("page must large than 0!");
    const auto onReply = [=](const SFSObject& reply) {
        SearchResultProperty<Ref<T>> result{.Page = page, .SearchKey = key};
        reply.Read("total", result.Total).Read("max", result.Max);
        for (const SFSObject& hit : reply.GetSFSArray("list").Objects()) result.ResultList.push_back(ModelOf<T>(hit));
        onFound(result);
    };
    Command(command).PutUtfString("key", key).PutInt("page", page).Loading().Send({this, onReply});
}

void SearchDataProvider::SearchPlayer(const std::string& key, int32_t page, OnFound<SearchResultPlayer> onFound) {
    Search("search.player", key, page, onFound);
}

void SearchDataProvider::SearchAlliance(const std::string& key, int32_t page, OnFound<AllianceModel> onFound) {
    Search("search.alliance", key, page, onFound);
}

void SearchDataProvider::SearchPlayerAsChatUser(const std::string& key, OnFound<Chat::IMUserInfo> onFound,
                                                int32_t page) {
    Search("search.player", key, page, onFound);
}

void SearchDataProvider::RequestPlayerInfo(const std::string& playerUid, OnPlayer onPlayer, bool leadsOn) {
    Command command = GetPlayerInfoCommand(playerUid, -1);
    RequestDetails(leadsOn ? command.LeadsOn() : command.Loading(), onPlayer);
}

void SearchDataProvider::RequestPlayerInfo(const std::string& playerUid, OnAnswer onAnswer) {
    GetPlayerInfoCommand(playerUid, -1)
        .OnError([onAnswer](const std::string&) { onAnswer(false, nullptr); })
        .Send({this, [onAnswer](const SFSObject& reply) { onAnswer(true, ModelOf<PlayerModel>(reply)); }});
}

void SearchDataProvider::RequestPlayerInfoByLocationId(int64_t locationId, OnPlayer onPlayer) {
    Command command = GetPlayerInfoCommand("", locationId);
    RequestDetails(command.Loading(), onPlayer);
}

void SearchDataProvider::RequestDetails(Command command, OnPlayer onPlayer) {
    const auto onReply = [onPlayer](const SFSObject& reply) {
        const Ref<PlayerModel> player = ModelOf<PlayerModel>(reply);
        Systems().Chat()->UserManager.TryUpdatePlayer(*player);
        onPlayer(player, HeroesOf(reply, "station_hero"), HeroesOf(reply, "hero"));
    };
    command.Send({this, onReply});
}

void SearchDataProvider::RequestSelfStrongsetHeroInfo(Callback<Heroes> onHeroes) {
    const auto onReply = [onHeroes](const SFSObject& reply) { onHeroes(HeroesOf(reply, "ha")); };
    Command("get.powerfull.heroes").Loading().Send({this, onReply});
}
