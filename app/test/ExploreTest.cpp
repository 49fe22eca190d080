// A curious player presses every button of an event's pages or of another place once, and all in the windows they open.

#include <deque>
#include <regex>
#include <set>

#include "activities/framework/ActivityTypes.h"
#include "alliance/core/AllianceSystem.h"
#include "app/test/AllEvents.h"
#include "city/items/ItemSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/InputField.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/ranks/RankSystem.h"
#include "progression/quests/QuestSystem.h"
#include "scene/core/SceneSystem.h"
#include "social/mail/MailSystem.h"
#include "ui/core/UIManager.h"
#include "ui/style/StyledToggleButton.h"
#include "ui/tools/Sight.h"

namespace {

using Event = EnumActivityEventType;

// KEL_EXPLORE=1 shows him every event and place; `--gtest_filter='*Explore*BountyTask'` then chooses. With
// KEL_EXPLORE=leader he leads an alliance.
const char* const exploresAs = std::getenv("KEL_EXPLORE");

// Any value of KEL_EXPLORE counts as set, even an empty one, since only the pointer is tested.
std::vector<Event> EventsToExplore() {
    return exploresAs ? EnumValues<Event>() : std::vector{Event::kEventTypeBountyTask};
}

// Turns kEventTypeBountyTask into BountyTask. A name that is nothing but the prefix stays whole,
// because a test's name can't be empty.
std::string NameOf(Event event) {
    const std::string name = EnumText(event);
    constexpr std::string_view before = "kEventType";
    return name.starts_with(before) && name.size() > before.size() ? name.substr(before.size()) : name;
}

// Searches the buttons breadth first. FindButtons appends a route for each new button to mRoutes,
// and PressEverything takes routes from the front, opens the place anew, replays the route and
// searches again where its last button led. A derived class says through Open how to get to its
// place.
class Explorer : public PlayTest {
protected:
    using Route = std::vector<std::string>;  // the buttons' paths, from the event's page on
    static constexpr int32_t MostPresses = 60;
    // The longest route, in buttons. FindButtons gives up once a route has this many, so a third
    // button is still pressed but what it opens isn't searched.
    static constexpr size_t Deepest = 3;

    Explorer() { Downloads = true; }
    void BeforeLogin() override {
        AllEvents::Run(*Server);
        if (!exploresAs || std::string_view(exploresAs) != "leader") return;
        // For the leader only: member 200004 is put at rank 4 before the player joins with rank 5.
        // The alliance a1 must exist in the server's data, as the result of Find is used
        // unchecked.
        DevValue& alliance = *DevAlliances::Find(*Server, "a1");
        alliance["members"].Get("uid", "200004")["rank"] = 4;
        DevAlliances::Join(Player(), alliance, 5);
    }

    // Until then no other scene can be asked for.
    static void FinishSwitching() {
        WaitUntil([] { return !Scenes().LayerManager.InSwitching(); });
    }
    virtual bool Open() = 0;  // from home; false when there is nothing to open
    // Brings every route to the same starting point, whatever the last press left behind. The
    // running switch has to end first, or the way home couldn't be asked for.
    bool OpenAnew() {
        FinishSwitching();
        if (!IsHome()) Systems().Scene()->TrySwitchScene(SceneType::Home);
        ComeHome();
        CloseWindows();
        if (!Open()) return false;
        Run(1.5);
        // Waits up to 6 * 0.5 = 3 more. A toast left from the last press would make an equal new
        // one look like no change.
        for (int32_t wait = 0; wait < 6 && SeesToast(); ++wait) Run(0.5);  // the next one may say the same
        return true;
    }
    static bool SeesToast() {
        const Sight sight;
        return std::ranges::any_of(sight.Labels(), [](const Sight::Thing* label) {
            return label->node->Path().find("/toastview/") != std::string::npos;
        });
    }
    // A tab that is already on does nothing when pressed, so it must not count as a button without
    // effect.
    static bool IsOpenTab(const Sight::Thing& thing) {
        const Ptr<StyledTabView> tabs = thing.node->GetAbove<StyledTabView>();
        const Ptr<StyledToggleButton> tab = thing.node->Get<StyledToggleButton>();
        return tabs && tab && tab->isOn();
    }
    // The tabs of a row share a path: their titles tell them apart.
    static std::string PathOf(const Sight::Thing& thing) {
        const Ptr<StyledToggleButton> tab = thing.node->Get<StyledToggleButton>();
        return thing.node->Path() + (tab ? "/" + tab->buttonText() : "");
    }
    // False when the button isn't there any more, as it has been used.
    bool PressAt(const std::string& path) const {
        // Looks afresh, since the screen has changed since the path was noted. Several nodes may
        // share a path, so one that can't be hit is passed over and the search goes on.
        const Sight sight;
        for (const Sight::Thing* thing : sight.With<Selectable>()) {
            if (PathOf(*thing) != path || !IsToBePressed(*thing, path)) continue;
            const Sight::Aim aim = sight.AimAt(thing->node);
            if (!aim.point) continue;
            TapAt(*aim.point);
            return true;
        }
        return false;
    }
    // What he sees, but for clocks, which change by themselves. Of pictures, such as a tick, whether they are there.
    static std::string Picture() {
        // Matches 12:34:56 and 1d 02:03:04, but not 5:30, which lacks the third part.
        static const std::regex clock(R"((\d+d )?\d+:\d\d:\d\d)");
        const Sight sight;
        std::string picture = std::regex_replace(sight.Describe(), clock, "");
        for (const Sight::Thing* image : sight.With<Image>()) picture += image->node->Name() + " ";
        return picture;
    }
    // What many screens share says nothing of the event, and a slider may stand at its end. A grey button rightly does
    // nothing, an input field waits, and nobody aims at what a list shows only the edge of.
    bool IsToBePressed(const Sight::Thing& thing, const std::string& path) const {
        static constexpr const char* everywhere[] = {
            "/uiactionbar/",        "viewbase/Top/mTabs/",   "/uimaintd/",        "/iapshopview/",
            "/sciencemainview/",    "/herorecruitview/",     "/playerinfopanel/", "/chatpageview/",
            "/alliancesearchview/", "/commonobjecttipview/", "Slider/Bar/",       "/paymentchooseview/Panel/Content/"};
        // A button 100 high of which 40 shows is an edge; with 50 showing it is not.
        const bool isEdge = thing.shown.height < thing.whole.height / 2 || thing.shown.width < thing.whole.width / 2;
        // Only for things found with a Selectable, as that component is used here without a check.
        return thing.window && !isEdge && !IsOpenTab(thing) && thing.node->Get<Selectable>()->IsInteractable() &&
               !thing.node->Get<InputField>() && std::ranges::none_of(everywhere, [&](const std::string& part) {
                   // The place's own view is taken out of the exclusions by comparing whole
                   // entries, so mOwnView must be spelled exactly as in the list, slashes
                   // included.
                   return part != mOwnView && path.find(part) != path.npos;
               });
    }
    void FindButtons(const Route& here) {
        if (here.size() >= Deepest) return;
        const Sight sight;
        for (const Sight::Thing* thing : sight.With<Selectable>()) {
            const std::string path = PathOf(*thing);
            // The insertion has to come last: a button that is grey or covered now isn't marked as
            // known, and can still be found on a later screen.
            if (!IsToBePressed(*thing, path) || !sight.AimAt(thing->node).point || !mKnown.insert(path).second)
                continue;
            Route& next = mRoutes.emplace_back(here);
            next.push_back(path);
        }
    }

    void PressEverything(const std::string& place);

    std::string mOwnView;  // it counts, though other places share it
    std::set<std::string> mKnown;
    std::deque<Route> mRoutes;
};

// A place that can't be opened ends the test here without a failure.
void Explorer::PressEverything(const std::string& place) {
    if (!OpenAnew()) return;
    Look(place);
    FindButtons({});
    // Routes that are skipped below use up a press as well, so the numbers in the names can have
    // gaps. OpenAnew stands last because it acts on the game, which is needless once the other
    // conditions fail.
    for (int32_t press = 1; press <= MostPresses && !mRoutes.empty() && OpenAnew(); ++press) {
        // A copy, because the next line destroys the original and FindButtons extends this route
        // later.
        const Route route = mRoutes.front();
        mRoutes.pop_front();
        bool isThere = true;
        // Replays all but the last button: of A, B, C it presses A and B, and C is pressed below,
        // between the two pictures.
        for (size_t step = 0; step + 1 < route.size() && isThere; ++step) {
            isThere = PressAt(route[step]);
            Run(1);
        }
        const std::string before = Picture();
        // Forgets what opening and replaying sent, so that only the last press can count as having
        // reached the server.
        Server->Received.clear();
        if (!isThere || !PressAt(route.back())) continue;
        Run(0.3);
        // One picture after 0.3 and another after 1.5 in all: a short message may be gone by the
        // second, and a slow window missing from the first.
        const std::string soon = Picture();
        Run(1.2);
        const std::string name = Format("{0}-{1}", place, press);
        std::string pressed;
        for (const std::string& path : route) pressed += " > " + path.substr(path.find("/UI/") + 4);
        // Adds the place, the number and the route to each failure reported until the end of this
        // round.
        const testing::ScopedTrace trace(__FILE__, __LINE__, name + pressed);
        const bool hasEffect = soon != before || Picture() != before || !Server->Received.empty();
        EXPECT_TRUE(hasEffect) << "Nothing happens";
        EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
        // Another scene is looked at but not searched; the next OpenAnew leads home again.
        if (!IsHome()) {
            FinishSwitching();
            Run(2);
            Look(name);
            continue;
        }
        // Here the press only sent something or showed something brief, so there are no new
        // buttons to find. A press without any effect goes on to Look instead.
        if (hasEffect && Picture() == before) continue;
        Look(name);
        FindButtons(route);
    }
}

// ---- events ----

class ExploreTest : public Explorer, public testing::WithParamInterface<Event> {
protected:
    bool Open() override {
        if (!AllEvents::Open().contains(GetParam())) return OpenItsBuilding();
        Systems().Activity()->ShowActivityView(GetParam());
        return true;
    }
    // Some events have no tab: a building in the city leads there.
    bool OpenItsBuilding() {
        const ActivityDataProvider& events = Systems().Activity()->DataProvider();
        if (!events.IsActivityStateOpen(GetParam())) return false;
        // The server's rules are keyed by the activity's id as text, not by its event type.
        const std::string id = std::to_string(events.GetActivityInfoByType(GetParam())->ActivityId);
        const DevValue rules = Server->Read({"activities"});
        const int32_t building = rules[id]["building"].Int();
        // 0 stands for no building, so there is nothing to open.
        if (building == 0) return false;
        TapBuilding(EnumBuildingType{building});
        return true;
    }
};

TEST_P(ExploreTest, EveryButtonOfAnEventDoesSomething) { PressEverything(NameOf(GetParam())); }

INSTANTIATE_TEST_SUITE_P(Events, ExploreTest, testing::ValuesIn(EventsToExplore()),
                         [](const auto& event) { return NameOf(event.param); });

// ---- other places ----

struct Place {
    const char* name;
    void (*open)();
    // Has to equal an entry of the list in IsToBePressed to have an effect.
    const char* ownView = "";
};
// GoogleTest finds this by its name and prints the place's name instead of the raw bytes of the
// struct.
void PrintTo(const Place& place, std::ostream* out) { *out << place.name; }

// Without KEL_EXPLORE only the first entry is tested, so the order matters. The lambdas capture
// nothing, which lets them become plain function pointers.
constexpr Place places[] = {
    {"Bag", [] { Systems().Item()->ShowItemView(0); }},
    {"Home", [] {}, "/uimaintd/"},
    {"Mail", [] { Systems().Mail()->ShowMailView(); }},
    {"Ranking", [] { Systems().Rank()->ShowRankView(); }},
    {"Quests", [] { Systems().Quest()->ShowTaskEntranceView(); }},
    {"Heroes", [] { Systems().Hero()->ShowHeroView(); }},
    {"Offices", [] { Systems().Hero()->ShowOfficeView(); }},
    {"Recruits", [] { Systems().Hero()->ShowHeroRecruitView(); }, "/herorecruitview/"},
    {"Talents", [] { Systems().Player()->ShowLordTalentMainView(); }},
    {"Weapons", [] { Systems().Player()->ShowTroopsWeaponView(); }},
    {"Power", [] { Systems().Player()->ShowPlayerPowerView(); }},
    {"Alliance", [] { Systems().Alliance()->ShowAllianceListIfNoAlliance(false); }, "/alliancesearchview/"},
};

class ExplorePlaceTest : public Explorer, public testing::WithParamInterface<Place> {
protected:
    // Set before the test's body runs, as the very first search for buttons already needs it.
    ExplorePlaceTest() { mOwnView = GetParam().ownView; }
    bool Open() override {
        GetParam().open();
        return true;
    }
};

TEST_P(ExplorePlaceTest, EveryButtonDoesSomething) { PressEverything(GetParam().name); }

INSTANTIATE_TEST_SUITE_P(Places, ExplorePlaceTest,
                         testing::ValuesIn(std::begin(places), exploresAs ? std::end(places) : std::begin(places) + 1),
                         [](const auto& place) { return std::string(place.param.name); });

}  // namespace
