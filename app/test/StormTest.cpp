// Whatever goes wrong, in any order, while a stranger's hand presses whatever is on the screen.

#include <random>
#include <set>

#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "app/test/AllEvents.h"
#include "app/test/ImpatientFinger.h"
#include "app/test/RoadTest.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "city/buildings/VisitBuildingController.h"
#include "devserver/DevLine.h"
#include "devserver/DevMood.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/core/Log.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/ui/text/InputField.h"
#include "login/session/SessionSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {

// KEL_STORMS plays more of them.
int Storms() {
    // A value that isn't a number becomes 0 with atoi, and then the range of seeds is empty.
    const char* wanted = std::getenv("KEL_STORMS");
    return wanted ? std::atoi(wanted) : 3;
}

// Both tests take their parameter as the seed of mChance, and the choices made here are drawn from
// it, so a seed repeats its sequence of numbers. An added or removed draw shifts all that follow
// it. The server's mood and line are shared state outside the fixture, and the mood's functions
// capture this, so a test has to clear the mood before the fixture goes; ComeHomeAtLast does it.
class StormTest : public Road, public testing::WithParamInterface<int> {
protected:
    // The members are initialised before this body runs, so mChance is already seeded. "settled"
    // stands twice in the list and is therefore chosen two times in three.
    StormTest() { PlayerKind = AnyOf<const char*>({"settled", "settled", "veteran"}); }
    // Everything is open to him, the secret war, too, and all events run.
    void BeforeLogin() override {
        AllEvents::Run(*Server);
        if (!DevAlliances::Of(Player())) JoinAlliance();
        DevValue& main = Player()["building"].Get("pos", 1);
        // Raises a lower level to 12 and leaves a higher one as it is.
        main["level"] = std::max(main["level"].Int(), 12);
        for (int32_t area = 1; area <= 5; ++area) Player().Kept["campaign"]["open"].Add(area);
        if (Chance(50)) Player().Kept["strikeBack"].Merge({{"floor", -1}, {"renews", Player().NextMidnight()}});
    }
    void TearDown() override {
        // Clock::RealTime() counts from the last start only, so the time before earlier restarts
        // is added from mPlayed.
        if (std::getenv("KEL_STORMS")) std::printf("storm %d: %.0f s\n", GetParam(), mPlayed + Clock::RealTime());
        Road::TearDown();
    }

    // From 0 to count - 1. The count must be above zero, as the remainder of a division by 0 is
    // undefined; that is why lists that may be empty are checked before a draw.
    int Any(int count) { return static_cast<int>(mChance() % static_cast<unsigned>(count)); }
    // A part of 0 never happens and a part of 100 always does, as the draw is from 0 to 99.
    bool Chance(int part) { return Any(100) < part; }
    // In steps of a fortieth of a second, and always below the given number: Seconds(1) gives 0 to
    // 0.975.
    double Seconds(int most) { return static_cast<double>(Any(most * 40)) / 40; }
    template <class T, size_t N>
    const T& AnyOf(const T (&list)[N]) {
        // A value listed more than once is drawn more often. The reference points into the given
        // array, so the result of a braced list has to be copied or used up within the same
        // statement.
        return list[Any(N)];
    }

    void AnythingHappens() {
        // The rolls are independent of each other: several of these may happen in one step, or
        // none. What they set on the server stays for later steps.
        if (Chance(20)) Server->Drop(AnyOf<const char*>({"unknown", "idle", "manual"}));
        // When this is rolled, the line stays or becomes open three times in five. Otherwise
        // nothing gets through until a later roll or ComeHomeAtLast opens it again.
        if (Chance(20))
            Server->Reach =
                AnyOf({DevReach::Open, DevReach::Open, DevReach::Open, DevReach::Silent, DevReach::Refused});
        if (Chance(5)) Server->Answer("gss", {.errorCode = Chance(50) ? "1" : "10"});
        if (Chance(5)) Server->Answer("gsl", {.cut = true});
        if (Chance(5)) TheServerAsksFirst();
        if (Chance(5)) SFS().OnDisconnected.Invoke();  // as when the server takes the player out of a room
        if (Chance(10)) Suspend(Seconds(100));
        if (Chance(8)) LogInAgain();
        if (Chance(10)) Input::Press({Key::Back, ""});
        // Goes down to a screen of 1 by 1, so layouts also meet sizes with no room in them. The
        // size stays until it is rolled again or set back at the end.
        if (Chance(15)) Screen::SetSize(AnyOf({720, 540, 960, 1600, 300, 1}), AnyOf({1280, 720, 1}));
        if (Chance(20)) Answer();
        if (Chance(40)) AnAnswerGoesWrong();
        if (Chance(40)) TheServerPushes();
        for (int moves = Any(8); moves > 0; --moves) AFingerMoves();
        for (int moves = Any(8); moves > 0; --moves) AHandMoves();
        for (int ways = Any(4); ways > 0; --ways) GoSomewhere();
        Run(Chance(50) ? Seconds(1) : Seconds(10));
        // Any of the steps above may have closed the program, and the next step needs a running
        // one.
        if (Engine::IsQuitting()) StartAgain();
    }

    // From now on, at each login.
    void TheServerAsksFirst() {
        const char* reply =
            AnyOf<const char*>({"{}", R"({"downloadurl": "", "updateType": 1})", R"({"migrate_status": 1})",
                                R"({"server_stop": {"msg": "Back soon", "et:long": 0}})"});
        // The handler outlives this method, but reply points to a string literal, so the captured
        // pointer stays valid. ComeHomeAtLast puts another handler in its place.
        Server->Handle("login", [reply](DevPlayer&, const SFSObject&) { return SFSObject::FromJson(reply); });
    }

    void AnAnswerGoesWrong() {
        const DevAnswer answers[] = {
            {.delay = Seconds(20)}, {.times = 0},        {.errorCode = "E001"}, {.errorCode = "4"},
            {.cut = true},          {.drop = "unknown"}, {.times = 2}};
        // Login stands three times among the eleven names and world.enter twice, so the storm
        // gathers around getting in.
        Server->Answer(AnyOf<const char*>({"login", "login", "login", "world.enter", "world.enter", "world.assign",
                                           "world.get", "world.leave.new", "get.user.visit.info", "client.heartbeat",
                                           "cross.loading.complete.success"}),
                       AnyOf(answers));
    }

    void TheServerPushes() {
        // Well-formed messages are mixed with ones that have wrong types, such as a text for a
        // number or a bare 7 in a list of objects, with empty ones and with a name that has no
        // meaning.
        const std::pair<const char*, const char*> pushes[] = {
            {"army.info", R"({"soldiers": [{"id": "107000", "free": 4000}, {"id": "107200", "free": 0}]})"},
            {"army.info", R"({"soldiers": [{"id": "x", "free": "many"}, 7], "fort": "none"})"},
            {"push.building.buff", R"({"uuid": "b8", "effectTime:long": 99})"},
            {"push.building.buff", R"({"uuid": 5})"},
            {"status.push", R"({"effect": {"50": 20}, "effectState": {"500009": "1"}})"},
            {"push.change.status", R"({"state_effect_times": {"1": 2}})"},
            {"push.common.notice", R"({"msgId": "105324", "para": "5"})"},
            {"push.carousel.notice", R"({"msgId": 7})"},
            {"push.merge.cmd", R"({"a": [{"c": "army.info", "i": {"soldiers": []}}, {"c": 5}, 6]})"},
            {"push.stronghold.owner.change", R"({"pointId": 2621996})"},
            {"push.friend.apply.count", R"({"c": 12})"},
            {"push.territory.create", R"({"t": 14})"},
            {"hospital.receive", R"({"hospital": [{"id": "107000", "dead": 5}, {"dead": -1}]})"},
            {"push.server.stop", "{}"},
            {"what.nobody.knows", "{}"},
        };
        const auto& [name, data] = AnyOf(pushes);
        Server->Push(name, SFSObject::FromJson(data));
    }

    void AFingerMoves() {
        const int finger = Any(3);
        // 101 values give the fractions 0 to 1 with both borders, so the very edge of the screen
        // is touched as well.
        const Vector2 place = Part(static_cast<float>(Any(101)) / 100, static_cast<float>(Any(101)) / 100);
        // The finger events are deliberately not paired: a finger may go up without having gone
        // down, or move without touching.
        switch (Any(8)) {
            case 0: Input::Wheel({0, Chance(50) ? 1.0f : -1.0f}); break;
            case 1: Input::CancelFingers(); break;
            case 2:
            case 3: Input::FingerUp(place, finger); break;
            case 4:
            case 5: Input::FingerDown(place, finger); break;
            default: Input::FingerMove(place, finger); break;
        }
        Frames(Any(4));
    }

    // Also while he is on his way elsewhere.
    void GoSomewhere() {
        const Ptr<WorldMapSystem> world = Systems().WorldMap();
        const Ptr<BuildingSystem> buildings = Systems().Building();
        // The systems may be missing, and before the login is through none of these journeys can
        // begin.
        if (!world || !buildings || Scenes().CurrentSceneType() == SceneType::Login) return;
        const int x = Any(1200), y = Any(1200);
        // The order of the cases doesn't matter, only how many numbers lead to each. The default
        // is left with 11 alone.
        switch (Any(14)) {
            case 0:
            case 1: Systems().Scene()->TrySwitchScene(SceneType::Home); break;
            case 12: OpenAnEvent(); break;
            case 13: GoToBattlefield(); break;
            case 2: Systems().Scene()->TrySwitchScene(SceneType::Inspection); break;
            case 3: buildings->GetVisitBuildingController().SendVisitInHomeCommand("200002"); break;
            case 4: world->EnterWorldWithCheck(7 + Any(3), x, y, Chance(50)); break;
            case 5: world->NavigateController().DetectBattleFieldJump(-2, y); break;
            case 6:
            case 7: Systems().TDSys()->EnterTowerGame(Chance(50)); break;
            case 8:
            case 9: Systems().Scene()->TrySwitchScene(SceneType::RTSZone); break;
            case 10: Chance(50) ? GoToBattle() : GoToSecretWar(); break;
            default: world->EnterWorldWithCheck(x, y, Chance(50)); break;
        }
        Frames(Any(60));
    }

    // Each round of a storm begins elsewhere. Whatever has happened before, he gets there.
    void BeginAt(int place) {
        // Numbers beyond the list start over: place 9 is the first entry again. An entry with goOn
        // has that step taken once its scene is reached.
        constexpr struct {
            SceneType scene;
            void (StormTest::*goOn)() = nullptr;
        } places[] = {{SceneType::TDBattle},
                      {SceneType::RTSZone},
                      {SceneType::BigMap},
                      {SceneType::Visit},
                      {SceneType::Home, &StormTest::OpenAnEvent},
                      {SceneType::RTSZone, &StormTest::GoToBattle},
                      {SceneType::Home, &StormTest::GoToBattlefield},
                      {SceneType::RTSZone, &StormTest::GoToSecretWar},
                      {SceneType::Home, &StormTest::OpenAnEvent}};
        const auto [scene, goOn] = places[place % std::size(places)];
        // Both are needed: the current scene alone could already match while a switch is still
        // under way.
        const auto isThere = [scene = scene] {
            return Scenes().CurrentSceneType() == scene && !Scenes().LayerManager.InSwitching();
        };
        // Each turn lasts one second of play, so he has 200 of them to get there.
        for (int second = 0; second < 200 && !isThere(); ++second, Run(1)) {
            if (Engine::IsQuitting()) StartAgain();
            // A question on the screen goes first. The journey is asked for at seconds 0, 20, 40
            // and so on, which gives a slow one time to finish; if a question was answered in that
            // very second, the next try is 20 seconds later.
            if (!Answer() && second % 20 == 0 && Scenes().CurrentSceneType() != SceneType::Login) GoTo(scene);
        }
        EXPECT_TRUE(isThere()) << EnumText(scene) << " is out of reach. " << WhatHeSees();
        if (goOn) (this->*goOn)();
    }
    void GoTo(SceneType scene) {
        // These three scenes have an entrance of their own; the others are reached by a plain
        // switch.
        switch (scene) {
            case SceneType::TDBattle: return Systems().TDSys()->EnterTowerGame(false);
            case SceneType::BigMap: return Systems().WorldMap()->EnterWorldWithCheck(Any(1200), Any(1200));
            case SceneType::Visit:
                return Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
            default: return Systems().Scene()->TrySwitchScene(scene);
        }
    }

    void GoToBattle() {
        const Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
        // The layer is missing outside its scene, and during a switch it may be about to go.
        if (!layer || Scenes().LayerManager.InSwitching()) return;
        // The room is chosen before the attack is started, in the same order as the journey in the
        // soak test.
        layer->BattleMapArrangement->PreparationData->PveRoomIndex = 1;
        layer->BattleMapArrangement->StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101 + Any(3), 1,
                                                      EnumRTSGameType::RTS_CLIMBTOWER);
        Run(2);
        // If the page hasn't come within the two seconds, nothing is pressed and the storm goes on
        // from where he is.
        PressIfOffered("Attack");
    }
    void GoToSecretWar() {
        if (Scenes().CurrentSceneType() != SceneType::RTSZone || Scenes().LayerManager.InSwitching()) return;
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeRTS_StrikeBack);
        // The second button is looked for only after the first was pressed and had two seconds to
        // lead on, so the order of the words matters.
        for (const char* words : {"Secret war", "Set out"}) {
            Run(2);
            PressIfOffered(words);
        }
    }
    // Sometimes he follows where it leads: to its fights, games and places on the map.
    void OpenAnEvent() {
        const SceneType scene = Scenes().CurrentSceneType();
        if ((scene != SceneType::Home && scene != SceneType::BigMap) || Scenes().LayerManager.InSwitching()) return;
        const std::set<EnumActivityEventType> open = AllEvents::Open();
        // A draw from an empty set would divide by zero.
        if (open.empty()) return;
        // A set has no index, so the iterator is moved on by the drawn number.
        const EnumActivityEventType event = *std::next(open.begin(), Any(static_cast<int>(open.size())));
        Log::Info("The stranger looks at {0}", EnumText(event));
        OpenEvent(event);
        // The words are tried one after another on whatever is on the screen by then, so a press
        // that opens a new page can be followed by another one there.
        if (Chance(50))
            for (const char* words : {"Attack", "Start", "Play", "Challenge", "Go", "To the battlefield"})
                PressIfOffered(words);
    }
    // As its event takes him there, for an hour.
    void GoToBattlefield() {
        const std::vector<std::string> fields = Server->Read({"battlefields"}).Keys();
        // The keys are texts, so DevValue turns the chosen one into a number.
        const int32_t field = DevValue(fields[Any(static_cast<int>(fields.size()))]).Int();
        try {
            // The time is in milliseconds, 3'600'000 of them being the hour. The crossing has to
            // be entered on the server before the login below, which then takes him there; when it
            // throws, he isn't logged in anew at all.
            DevCrossings::Cross(Player(), {.Kingdom = field, .Until = Player().Now() + 3'600'000});
        } catch (const DevError&) {  // his troops are out
            return;
        }
        Log::Info("The stranger is on the battlefield {0}", field);
        LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::WorldMap, "test");
        Run(10);
    }
    static void PressIfOffered(const char* words) {
        if (const Sight::Aim aim = Sight().AimAtWords(words); aim.point) TapAt(*aim.point);
    }

    // ---- a stranger's hand ----

    void AHandMoves() {
        // The default takes 6 to 15, so ten moves in sixteen press something that can be pressed.
        switch (Any(16)) {
            case 0: PressBack(); break;
            case 1: Drag(Anywhere(), {Vague(300), Vague(600)}); break;
            // The start lies between 0 and 0.2 and the end between 0.1 and 0.9, so the fingers
            // mostly move apart but sometimes together.
            case 2: Pinch(0.1f + Vague(0.1f), 0.5f + Vague(0.4f)); break;
            case 3:
            case 4: PressImpatiently(Anywhere()); break;
            case 5: TypeAnything(); break;
            case 6: DragAList(); break;
            default: PressAnything(); break;
        }
        Run(Seconds(1));
        // A press of the back key or of a button can close the program, and the next move needs a
        // running one.
        if (Engine::IsQuitting()) StartAgain();
    }
    // Between -most and most, in hundredths of it: for Vague(300) a draw of 0 gives -300, 100
    // gives 0 and 150 gives 150.
    float Vague(float most) { return most * static_cast<float>(Any(201) - 100) / 100; }
    Vector2 Anywhere() { return Part(static_cast<float>(Any(101)) / 100, static_cast<float>(Any(101)) / 100); }

    // None when nothing of them can be reached.
    std::optional<Vector2> AnyOf(const Sight& sight, const std::vector<const Sight::Thing*>& things) {
        // Twenty draws at most, as the same thing may be drawn again and some can't be reached.
        // The list holds pointers that come from the given Sight, so it has to live as long as
        // they are used.
        for (int attempt = 0; attempt < 20 && !things.empty(); ++attempt) {
            const Sight::Thing& thing = *things[Any(static_cast<int>(things.size()))];
            const std::string path = thing.node->Path();
            // The first ten draws pass over what was touched before in this test; the last ten
            // take it, too, so a page without anything new still gets pressed.
            if (attempt < 10 && mTouched.contains(path)) continue;  // rather something new
            const Sight::Aim aim = sight.AimAt(thing.node);
            if (!aim.point) continue;
            mTouched.insert(path);
            Log::Info("The stranger's hand is at {0}", path);
            return aim.point;
        }
        return {};
    }
    void PressAnything() {
        const Sight sight;
        if (const auto place = AnyOf(sight, sight.With<Selectable>())) PressImpatiently(*place);
    }
    // Three times in four a single press, otherwise two or three in quick succession.
    void PressImpatiently(Vector2 place) { ImpatientFinger::Press(place, Chance(25) ? 2 + Any(2) : 1); }
    void DragAList() {
        const Sight sight;
        if (const auto place = AnyOf(sight, sight.With<ScrollArea>())) Drag(*place, {Vague(300), Vague(900)});
    }
    void TypeAnything() {
        const Sight sight;
        const auto place = AnyOf(sight, sight.With<InputField>());
        // A page without a reachable field isn't a lost turn: something else is pressed.
        if (!place) return PressAnything();
        // The tap comes first so that the field is the one that receives the typing. The texts
        // include a number too large for 64 bits, an empty one, markup with a placeholder, and a
        // character of four bytes in UTF-8.
        TapAt(*place);
        Input::Type(
            AnyOf<const char*>({"7", "0", "-1", "99999999999999999999", "Bob", "", " ", "<b>{0}", "\xF0\x9F\x98\x80"}));
        if (Chance(50)) Input::Press({Key::Return, "\n"});
    }

    // ---- a server that is out of sorts ----

    // Slow, unwilling, saying things twice or never, and letting go of the line.
    DevAnswer AnAnswerOfAnyKind() {
        // Seven answers in ten are as they should be. Of the eight kinds below, the doubled answer
        // is listed twice, so it makes up 7.5 percent of all.
        if (Chance(70)) return {};
        const DevAnswer answers[] = {{.delay = Seconds(5)}, {.delay = Seconds(20)}, {.errorCode = "110093"},
                                     {.times = 2},          {.times = 2},           {.errorCode = "E000003"},
                                     {.times = 0},          {.drop = "unknown"},    {.cut = true}};
        return AnyOf(answers);
    }

    // Keys get lost, or hold what nobody expects under them.
    SFSObject Spoilt(const SFSObject& data, int percent) {
        SFSObject spoilt;
        for (const SFSValue& each : data) {
            const std::string key(each.Key());
            // The roll is made for each key at each depth. A key that is hit loses all that was
            // under it; one that is spared is copied, and its contents are rolled for in turn. The
            // given data stays unchanged.
            if (Chance(percent)) {
                PutAnything(spoilt, key);
            } else if (each.Type() == SFSType::Object) {
                spoilt.Put(key, Spoilt(each.As<SFSObject>(), percent));
            } else if (each.Type() == SFSType::Array) {
                spoilt.Put(key, Spoilt(each.As<SFSArray>(), percent));
            } else {
                spoilt.PutData(key, each);
            }
        }
        return spoilt;
    }
    SFSArray Spoilt(const SFSArray& list, int percent) {
        SFSArray spoilt;
        for (const SFSObject& each : list.Objects()) spoilt.Add(Spoilt(each, percent));
        // Only objects are spoilt, and a list doesn't get shorter. With a list such as [5, 6]
        // nothing was added, the sizes differ, and the list is returned as it came.
        return spoilt.Size() == list.Size() ? spoilt : list;  // or it held other things
    }
    void PutAnything(SFSObject& data, const std::string& key) {
        // 8 and 9 put nothing, so one hit in five loses the key. At 20 percent that is 4 keys in a
        // hundred lost and 16 with something odd under them.
        switch (Any(10)) {
            case 0: data.PutInt(key, -1); break;
            case 1: data.PutInt(key, 0); break;
            case 2: data.PutLong(key, INT64_MAX); break;
            case 3: data.PutUtfString(key, AnyOf<const char*>({"", "x", "7", "1;2|3,4", "{0}"})); break;
            case 4: data.PutSFSArray(key, {}); break;
            case 5: data.PutSFSObject(key, {}); break;
            case 6: data.PutNull(key); break;
            case 7: data.PutDouble(key, 1e300); break;
            default: break;  // it is lost
        }
    }

    // Sometimes he finds himself in a war, on another map.
    void LogInAgain() {
        // The war is written into the server's data first, so that the login right after it finds
        // it there.
        if (Chance(30)) TakePart(static_cast<UserSession::EnumCrossServerState>(Any(8)));
        LoginSystem::Relogin(ShowLoadingView | (Chance(30) ? QuickCrossingServer : 0),
                             Chance(50) ? EnumLoginJumpTarget::Home : EnumLoginJumpTarget::WorldMap, "test");
    }
    void TakePart(UserSession::EnumCrossServerState war) {
        DevValue& user = Server->Player()["user"];
        // The two values belong together: None clears both, and so undoes whichever war was set
        // before.
        user["src_server_id"] = war == UserSession::EnumCrossServerState::None ? 0 : 1;
        user["cross_server_status"] = war;
    }

    // His time there is up.
    void LeaveBattlefields() {
        // There are two ways into a war. A crossing that was entered by DevCrossings ends by
        // letting its return time be now and raising the event for it; a state that only TakePart
        // wrote is cleared by the same method.
        if (DevCrossings::HomeOf(Player()) > 0 && std::as_const(Player().Kept).Has("visit")) {
            Player()["user"]["cross_return_time"] = Player().Now();
            Player().Raise("visit.over");
        } else {
            TakePart(UserSession::EnumCrossServerState::None);
        }
    }

    // What a player taps who wants to go on.
    bool Answer() {
        // All offers are gathered before one is drawn, so a dialog with two buttons gets either of
        // them. The result tells the callers that something was tapped and the screen may have
        // changed.
        std::vector<Vector2> offered;
        const Sight sight;
        for (const char* key : {"try_again", "cancel_btn_label", "continue_game_text", "E100075", "E100089",
                                "confirm"})  // in any language
            if (const Sight::Aim aim = sight.AimAtWords(Lang::GetString(key)); aim.point) offered.push_back(*aim.point);
        if (!offered.empty()) {
            TapAt(offered[Any(static_cast<int>(offered.size()))]);
            Run(0.5);
        }
        return !offered.empty();
    }

    // He has closed the program, and opens it once more.
    void StartAgain() {
        // Taken before PlayAs, with which the clock begins again.
        mPlayed += Clock::RealTime();
        PlayAs(PlayerKind);
    }

    void ComeHomeAtLast() {
        // What the storm has set lasts until it is taken back: the line, the prepared answers, the
        // mood, the login handler, the fingers and the screen. This has to come before the waiting
        // below, or the way home would be disturbed anew.
        Server->Reach = DevReach::Open;
        Server->AnswerWell();
        DevMood::Current() = {};
        Server->Handle("login", [](DevPlayer&, const SFSObject&) { return SFSObject(); });
        Input::CancelFingers();
        Screen::SetSize(720, 1280);
        LeaveBattlefields();
        Run(20);                   // late answers come
        if (User().IsSinglePVP())  // there is no other way out of it
            LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "test");
        Run(30);  // late answers may still lead him elsewhere
        // Goes on while there was a question to answer or he isn't playing yet, for at most 600
        // turns. Answer() stands first so that a question is dealt with even when he already
        // plays.
        for (int second = 0; second < 600 && (Answer() || !IsPlaying()); ++second) {
            if (Scenes().CurrentSceneType() == SceneType::Inspection)
                Systems().Scene()->TrySwitchScene(SceneType::Home);
            // In seconds 19, 39 and so on the back key closes what none of the known words would.
            // It is held back during a switch of scenes.
            if (second % 20 == 19 && !Scenes().LayerManager.InSwitching()) PressBack();
            if (Engine::IsQuitting()) StartAgain();
            Run(1);
        }
        Run(30);
        // A question may have come up in the last 30 seconds, after the loop had ended.
        Answer();
    }

    // The back key doesn't lead off the battlefield for single players: only its end does.
    void EndSinglePVP() {
        // User() is asked only when there is a session, which is missing at times while he logs
        // in.
        if (Systems().Session() && User().IsSinglePVP()) LeaveBattlefields();
    }

    // With the back key alone, until the game asks whether he wants to leave it.
    void FindTheWayOut() {
        EndSinglePVP();
        // The longest delay of an answer in a mood is 20 seconds, so 25 let it arrive.
        Run(25);  // what was late has come, or was given up
        for (int second = 0; second < 40 && UIManager::IsWaitingInterfaceVisible(); ++second)
            Run(1);  // the result of a stage that has just ended, or a sweep, whose answer has a minute
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible()) << WhatHeSees();
        // Sixty presses, a second apart, have to be enough to close whatever is open and get to
        // the question.
        for (int press = 0; press < 60 && !Sees("leave the game"); ++press) {
            EndSinglePVP();                           // a login that was refused until now may have led him there
            // Presses 0, 3, 6 and so on first look for an answer and use the back key only if
            // there is none; the others use the back key in any case.
            if (press % 3 || !Answer()) PressBack();  // one that opens a question and closes it has the other turn, too
            Run(1);
            // If the program has closed, it is started anew and the question is no longer
            // expected.
            if (Engine::IsQuitting()) return StartAgain();
        }
        EXPECT_TRUE(Sees("leave the game"));
        // The question is left with the back key as well, so its own buttons aren't touched.
        PressBack();
    }

    void ExpectToPlay() {
        EXPECT_TRUE(IsPlaying()) << WhatHeSees();
        // No lock may be left over from an answer that never came. A screen can look right and
        // still take no input, so he also drags the city and selects a building.
        EXPECT_FALSE(UIManager::IsInTransaction());
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
        EXPECT_FALSE(Systems().Login()->NeedReportProgress());
        const Vector3 before = Eye()->Position();
        Drag(Part(0.5f, 0.5f), Part(0.3f, 0.1f));
        // The eye has to have moved by more than 1, so a tiny drift doesn't count as a drag.
        EXPECT_GT(Distance(before, Eye()->Position()), 1) << WhatHeSees();
        TapBuilding(EnumBuildingType::MAIN);
        EXPECT_TRUE(IsMainSelected());
    }

    std::mt19937 mChance{static_cast<unsigned>(GetParam())};
    // It is never cleared during a test, so things touched in one round count as known in the
    // next.
    std::set<std::string> mTouched;  // nodes, by their paths
    double mPlayed = 0;              // seconds, before the program's last start
};

TEST_P(StormTest, ThePlayerComesHome) {
    for (int step = 0; step < 20; ++step) {
        DevLine::Current().SendsOtherLists = Chance(50);
        DevMood::Current().Answer = [this](const std::string&) { return AnAnswerOfAnyKind(); };
        // The percentage is drawn once for a step and then holds for all its messages. Two steps
        // in five have 0 and spoil nothing.
        DevMood::Current().Change = [this, percent = AnyOf({0, 0, 1, 5, 20})](const std::string& name,
                                                                              const SFSObject& data) {
            // The first data of a login stays whole four times in five, and otherwise gets a fifth
            // of the percentage, rounded down: 20 becomes 4, 5 becomes 1 and 1 becomes 0.
            return name == "init" && Chance(80) ? data : Spoilt(data, name == "init" ? percent / 5 : percent);
        };
        AnythingHappens();
    }
    ComeHomeAtLast();
    // This has to follow ComeHomeAtLast, which has cleared the mood; before that, the new data
    // could be spoilt again.
    GameTest::Relogin();  // he has what the server has, not what it said in a muddle
    CloseWindows();
    // They are taken without a look, as odd data and refusals are bound to cause some. The checks
    // that follow are about what he can do.
    TakeErrors();  // the storm's own
    Look("storm-" + std::to_string(GetParam()));
    ExpectToPlay();
}

// Whatever he presses, he finds his way. A server that is only slow, unwilling or forgetful gives no reason for an
// error, except that the map may be refused or late, which is logged as a timeout; every other one also says what
// nobody expects.
TEST_P(StormTest, AStrangersHandBreaksNothing) {
    // Even seeds keep the contents of messages as they are, and only they are held to the rule
    // about errors below.
    const bool saysWrongThings = GetParam() % 2 == 1;
    ComeHome();
    for (int round = 0; round < 4; ++round) {
        // Seed 0 begins at places 0 to 3, seed 1 at 4 to 7 and seed 2 at 8 to 11, which wraps to
        // 8, 0, 1 and 2. The three storms played by default thus reach all nine entries.
        BeginAt(4 * GetParam() + round);
        DevLine::Current().SendsOtherLists = Chance(50);
        // The mood was cleared after the last round, so in the remaining three rounds in ten
        // answers aren't delayed or lost by it.
        if (Chance(70)) DevMood::Current().Answer = [this](const std::string&) { return AnAnswerOfAnyKind(); };
        if (saysWrongThings)
            DevMood::Current().Change = [this, percent = AnyOf({1, 5, 20})](const std::string& name,
                                                                            const SFSObject& data) {
                // Here the first data of a login is left whole at all times, unlike in the other
                // test.
                return name == "init" ? data : Spoilt(data, percent);
            };
        for (int moves = 0; moves < 40; ++moves) {
            // At moves 9, 19, 29 and 39, so four times a round he looks for an event, if he is at
            // home or on the map.
            if (moves % 10 == 9) OpenAnEvent();
            AHandMoves();
        }
        // Cleared before he looks for the way out, so that being stuck can't be blamed on new bad
        // answers; only those already on their way may still come.
        DevMood::Current() = {};
        FindTheWayOut();
    }
    ComeHomeAtLast();
    EXPECT_TRUE(IsPlaying()) << WhatHeSees();
    for (const std::string& error : TakeErrors())
        if (!saysWrongThings && error.find("WorldEnter timed out") == error.npos)
            ADD_FAILURE() << "An error was logged: " << error;
}

// Both tests run once for each seed from 0 up to, but not including, Storms(): six runs by
// default.
INSTANTIATE_TEST_SUITE_P(Seeds, StormTest, testing::Range(0, Storms()));

}  // namespace
