/*
 * Answers clients from data files and from what players did before. Connections and web requests
 * come from this process or through ports; Update() works through them, then raises the players'
 * due events and runs what was put off. Players and kingdoms are made when first asked for: the
 * files' data is merged and noted in the memory as the starting point, then the changes of earlier
 * starts are laid over it. Saving hands the present state to the same memory.
 */
#include "devserver/DevServer.h"

#include <algorithm>

#include "devserver/DevHandlers.h"
#include "devserver/DevLine.h"
#include "devserver/DevMood.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"

namespace {

constexpr double secondsToSave = 2;  // after a change

// A connection to an address where nobody listens.
class DeadLine final : public ByteLine {
    // Nothing comes and the state stays at Opening, so a client sees neither a connection nor a
    // failure.
    std::string Receive() override { return ""; }
    void Send(std::string_view) override {}
    State GetState() const override { return State::Opening; }
};

// The games that were begun on the same device after the first.
DevValue LaterGames(DevServer& server) { return std::as_const(server.FirstGame().Kept)["device"]["games"]; }

}  // namespace

// Read() needs mData and falls back on PlayerKind, so the class must declare both before the two
// lists of keys. The data is held by reference and has to outlive the server.
DevServer::DevServer(std::string playerKind, const DevData& data)
    : PlayerKind(std::move(playerKind)),
      mData(data),
      mNeighbours(Read({"neighbours"}).Keys()),
      mKingdomIds(Read({"kingdoms"}).Keys()) {
    AddDevHandlers(*this);
}

std::string DevServer::DataFolder() { return Files::ProgramFolder() + "/../../content/server"; }

// ---- how clients reach it ----

void DevServer::ServeThisProgram() {
    Engine::Events().OnFrame.AddListener({this, &DevServer::Update});
    // The functions set below may outlive this server, so they hold it weakly: once it is gone,
    // new connections get a dead line.
    const Weak<DevServer> weak(this);
    ByteLines::SetOpener([weak](const std::string&, int) -> std::unique_ptr<ByteLine> {
        const Ref<DevServer> server = weak.Lock();
        if (!server || server->Reach == DevReach::Silent) return std::make_unique<DeadLine>();
        auto [theirs, ours] = ByteLines::Pipe();
        if (server->Reach == DevReach::Open) server->mConnections.Add(std::move(ours));
        return std::move(theirs);
    });
    SetWebServer([weak](const std::shared_ptr<WebTransfer>& transfer) {
        if (const Ref<DevServer> server = weak.Lock()) server->mWeb.Take(transfer);
    });
}

void DevServer::Listen(int32_t gamePort, int32_t webPort) {
    mConnections.Listen(gamePort);
    mWeb.Listen(webPort);
    // Players in other programs find the publisher's account service there, too. The service reads its address from the
    // first game, whichever is played.
    On("login", [this](DevPlayer& player, const DevValue&) {
        FirstGame()["glacier"]["url"] = player["glacier"]["url"] = Format("http://127.0.0.1:{0}", WebPort());
    });
}

// ---- time ----

int64_t DevServer::Now() const { return Clock::UtcMs() - DevMood::Current().LateMs; }

void DevServer::Update() {
    mConnections.Update();
    mWeb.Update();
    for (auto& [uid, player] : mPlayers) player.RaiseWhatIsDue();
    // Each timer is taken out before it acts, so it may put off more. What is due at once still
    // runs in this loop; an act that puts itself off by 0 seconds each time would never let it
    // end.
    while (!mLater.empty() && mLater.begin()->first <= Clock::RealTime()) {
        const auto timer = mLater.extract(mLater.begin());
        Guard("what the game server had put off", timer.mapped());
    }
}

void DevServer::After(double seconds, std::function<void()> act) {
    mLater.emplace(Clock::RealTime() + seconds, std::move(act));
}

// Heartbeats aren't counted as on their way: nobody waits for them.
void DevServer::WhenArrived(const std::string& message, std::function<void()> act) {
    const bool isCounted = message != "client.heartbeat";
    DevLine::Current().OnTheWay += isCounted;
    After(DevLine::Current().Lateness, [isCounted, act = std::move(act)] {
        DevLine::Current().OnTheWay -= isCounted;
        act();
    });
}

// ---- players and kingdoms ----

DevValue DevServer::Read(DevData::Path path, std::string_view kind, int64_t from) const {
    return mData.Read(path, kind.empty() ? PlayerKind : kind, from == 0 ? Now() : from);
}

DevServer::Turn::Turn(DevPlayer& player) : mServer(player.Server), mBefore(mServer.mWhoseTurn) {
    // For a neighbour the turn stays as it was. The destructor puts the former one back, so turns
    // may nest if they end in reverse order.
    if (!player.IsNeighbour()) mServer.mWhoseTurn = &player;
}

DevPlayer& DevServer::Player() {
    if (mWhoseTurn) return *mWhoseTurn;
    const DevValue& played = std::as_const(FirstGame().Kept)["device"]["played"];
    return played.IsNone() ? FirstGame() : Player(played.Text());
}

DevPlayer& DevServer::Player(const std::string& gameUid) {
    const auto found = mPlayers.find(gameUid);
    return found == mPlayers.end() ? MakePlayer(gameUid) : found->second;
}

DevPlayer& DevServer::MakePlayer(const std::string& gameUid) {
    // The files' relative times count from here and not from now, so that another start on the
    // same day arrives at the same data and the remembered changes still fit it.
    const int64_t dayBegan = mMemory.DayBegan();
    const DevValue stored = Read({"neighbours", gameUid}, "", dayBegan);
    // The player's first game keeps the list of the later ones, so it must be made without a look at that.
    const bool isLaterGame = gameUid != OwnUid && LaterGames(*this).Contains(gameUid);
    // On a server for "veteran", a neighbour whose entry names no kind is "settled", a later game
    // is "new", and the first game stays "veteran".
    std::string kind = PlayerKind;
    if (!stored.IsNone()) kind = stored.Has("kind") ? stored["kind"].Text() : "settled";
    if (isLaterGame) kind = "new";
    const bool isNeighbour = gameUid != OwnUid && !isLaterGame;
    // He is in the map before he has data, so a listener to "made" that asks for this uid gets him
    // instead of making him again.
    DevPlayer& player = mPlayers.try_emplace(gameUid, *this, gameUid, kind, isNeighbour).first->second;
    player.Data = Read({"init"}, kind, dayBegan).Merge(stored["init"]);
    player.ExtData = Read({"init.ext"}, kind, dayBegan).Merge(stored["init.ext"]);
    player.Kept = Read({"kept"}, kind, dayBegan).Merge(stored["kept"]);
    player.Tidy();
    player.Raise("made");
    if (!mMemory.IsOpen()) return player;

    // What listeners to "made" have set belongs to the starting point. The remembered changes
    // don't, so they are restored after this.
    mMemory.KeepAsMade("players", gameUid, player.State());
    const DevValue& changes = mMemory.ChangesOf("players", gameUid);
    if (!changes.IsNone()) player.Restore(changes);  // most neighbours have none
    return player;
}

DevPlayer* DevServer::FindPlayer(const std::string& gameUid) {
    const bool isKnown = mPlayers.contains(gameUid) || std::ranges::count(mNeighbours, gameUid) > 0 ||
                         LaterGames(*this).Contains(gameUid);
    return isKnown ? &Player(gameUid) : nullptr;
}

std::vector<DevPlayer*> DevServer::Players(int32_t kingdom) {
    // All whom the files or the device list must exist before the loop below. The result is sorted
    // by uid as text: "100001" comes before "7".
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
    const auto read = [this](DevData::Path path) { return Read(path, "", mMemory.DayBegan()); };
    // From general to particular, the later value winning: with the king "" in "kingdom" and "7"
    // in kingdom 2's own entry, kingdom 2 has "7".
    DevValue& kingdom = mKingdoms[key] = DevValue{{"id", id}}.Merge(read({"kingdom"})).Merge(read({"kingdoms", key}));
    if (const DevValue field = read({"battlefields", key}); !field.IsNone())
        kingdom.Merge(read({"battlefield"})).Merge(field);
    mMemory.KeepAsMade("kingdoms", key, kingdom);
    kingdom.Apply(mMemory.ChangesOf("kingdoms", key));
    return kingdom;
}

std::vector<int32_t> DevServer::KingdomIds() const {
    std::vector<int32_t> ids;
    for (const std::string& key : mKingdomIds) ids.push_back(DevValue(key).Int());
    return ids;
}

// ---- memory ----

std::string DevServer::MemoryFile() const { return Files::DataFolder() + "/server/" + PlayerKind + ".state"; }

void DevServer::Remember() { mMemory.Open(MemoryFile()); }

void DevServer::SaveSoon() {
    // The flag is set only with an open memory. Changes at 0, 0.5 and 1.9 seconds share the one
    // save at 2.
    if (!mMemory.IsOpen() || std::exchange(mWillSave, true)) return;
    After(secondsToSave, [this] { Save(); });
}

void DevServer::Save() {
    mWillSave = false;
    if (!mMemory.IsOpen()) return;
    for (const auto& [uid, player] : mPlayers) mMemory.KeepNow("players", uid, player.State());
    for (const std::string& id : mKingdoms.Keys()) mMemory.KeepNow("kingdoms", id, mKingdoms[id]);
    // The callback is taken out as it is called, so a second failure finds an empty one and gives
    // no notice.
    if (!mMemory.Save()) std::exchange(OnNotSaved, nullptr)();
}
