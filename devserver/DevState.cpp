// The game server's players and kingdoms: how they are made from the files, and remembered from one start to the next.
//
// Only the differences from the files are saved. So a feature that is added later also reaches existing players, and
// unchanged times count from the first start of a day: a shield that ends in an hour ends, but events never run out.

#include <cstdio>

#include "devserver/DevServer.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/time/DateTime.h"

namespace {

constexpr size_t checkSize = 32;     // the file begins with the digest of the rest
constexpr double secondsToSave = 2;  // after a change

// The games that were begun on the same device after the first.
DevValue LaterGames(DevServer& server) { return std::as_const(server.Player().Kept)["device"]["games"]; }

}  // namespace

DevValue DevServer::Read(DevData::Path path, std::string_view kind, int64_t from) const {
    return mData.Read(path, kind.empty() ? PlayerKind : kind, from == 0 ? Now() : from);
}

DevPlayer& DevServer::Player(const std::string& gameUid) {
    if (const auto found = mPlayers.find(gameUid); found != mPlayers.end()) return found->second;
    const DevValue stored = Read({"neighbours", gameUid}, "", mDayBegan);
    // The player's first game keeps the list of the later ones, so it must be made without a look at that.
    const bool isLaterGame = gameUid != OwnUid && LaterGames(*this).Contains(gameUid);
    std::string kind = PlayerKind;
    if (!stored.IsNone()) kind = stored.Has("kind") ? stored["kind"].Text() : "settled";
    if (isLaterGame) kind = "new";
    DevPlayer& player = mPlayers.try_emplace(gameUid, *this, gameUid, kind).first->second;
    player.Data = Read({"init"}, kind, mDayBegan).Merge(stored["init"]);
    player.ExtData = Read({"init.ext"}, kind, mDayBegan).Merge(stored["init.ext"]);
    player.Kept = Read({"kept"}, kind, mDayBegan).Merge(stored["kept"]);
    player.Tidy();
    player.Raise("made");
    if (mMemoryFile.empty()) return player;

    DevValue& asMade = mAsMade["players"][gameUid] = StateOf(player);
    const DevValue& changes = mMemory["players"][gameUid];
    if (changes.IsNone()) return player;  // most neighbours
    DevValue state = asMade;
    state.Apply(changes);
    player.Data = std::move(state["init"]);
    player.ExtData = std::move(state["init.ext"]);
    player.Kept = std::move(state["kept"]);
    player.mLater = std::move(state["later"]);
    return player;
}

DevValue DevServer::StateOf(const DevPlayer& player) {
    DevValue state;
    state["init"] = player.Data;
    state["init.ext"] = player.ExtData;
    state["kept"] = player.Kept;
    state["later"] = player.mLater;
    return state;
}

DevPlayer* DevServer::FindPlayer(const std::string& gameUid) {
    const bool isKnown = mPlayers.contains(gameUid) || std::ranges::count(mNeighbours, gameUid) > 0 ||
                         LaterGames(*this).Contains(gameUid);
    return isKnown ? &Player(gameUid) : nullptr;
}

std::vector<DevPlayer*> DevServer::Players(int32_t kingdom) {
    for (const std::string& uid : mNeighbours) Player(uid);
    for (const DevValue& uid : LaterGames(*this)) Player(uid.Text());
    std::vector<DevPlayer*> players;
    for (auto& [uid, player] : mPlayers)
        if (kingdom == 0 || player.Kingdom()["id"].Int() == kingdom) players.push_back(&player);
    return players;
}

DevValue& DevServer::Kingdom(int32_t id) {
    const std::string key = std::to_string(id);
    if (mKingdoms.Has(key)) return mKingdoms[key];
    const auto read = [this](DevData::Path path) { return Read(path, "", mDayBegan); };
    DevValue& kingdom = mKingdoms[key] = DevValue{{"id", id}}.Merge(read({"kingdom"})).Merge(read({"kingdoms", key}));
    if (const DevValue field = read({"battlefields", key}); !field.IsNone())
        kingdom.Merge(read({"battlefield"})).Merge(field);
    mAsMade["kingdoms"][key] = kingdom;
    kingdom.Apply(mMemory["kingdoms"][key]);
    return kingdom;
}

std::vector<int32_t> DevServer::KingdomIds() const {
    std::vector<int32_t> ids;
    for (const std::string& key : mKingdomIds) ids.push_back(DevValue(key).Int());
    return ids;
}

// ---- memory ----

std::string DevServer::MemoryFile() const { return Files::DataFolder() + "/server/" + PlayerKind + ".state"; }

void DevServer::Remember() {
    mMemoryFile = MemoryFile();
    mDayBegan = Now();
    const std::optional<std::string> bytes = Files::Read(mMemoryFile);
    if (!bytes) return;
    const std::string_view wire = std::string_view(*bytes).substr(std::min(checkSize, bytes->size()));
    if (bytes->substr(0, checkSize) == Md5Text(wire)) {
        mMemory = SFSObject::FromWire(Make<SFSBytes>(std::string(wire)), 0, wire.size());
        // A device whose clock was set back begins a new day.
        const int64_t before = mMemory["dayBegan"].Long();
        if (before <= Now() && Now() - before < DateTime::Day) mDayBegan = before;
        return;
    }
    const std::string damagedFile = mMemoryFile + ".damaged";
    if (std::rename(mMemoryFile.c_str(), damagedFile.c_str()) == 0) {
        Log::Warning("The game server's memory is damaged and set aside as {0}; the game begins anew", damagedFile);
    } else {
        Log::Warning("The game server's memory {0} is damaged and can't be moved; this game isn't kept", mMemoryFile);
        mMemoryFile.clear();
    }
}

void DevServer::SaveSoon() {
    if (mMemoryFile.empty() || std::exchange(mWillSave, true)) return;
    After(secondsToSave, [this] { Save(); });
}

void DevServer::Save() {
    mWillSave = false;
    if (mMemoryFile.empty()) return;
    DevValue memory = mMemory;
    memory["dayBegan"] = mDayBegan;
    for (const auto& [uid, player] : mPlayers)
        memory["players"][uid] = StateOf(player).ChangesSince(mAsMade["players"][uid]);
    for (const std::string& id : mKingdoms.Keys())
        memory["kingdoms"][id] = mKingdoms[id].ChangesSince(mAsMade["kingdoms"][id]);
    if (memory == mMemory) return;
    const std::string wire(memory.ToObject().Wire());
    if (Files::Write(mMemoryFile, Md5Text(wire) + wire)) mMemory = memory;
}
