#pragma once
// What all tests of the whole game have: its root, a game server in the same process at which every line and web
// request ends, and a player's eyes and fingers. Features derive from PlayTest (PlayTest.h); tests of the line and the
// login from ServerTest.
//
// Fingers wait a moment for what they aim at, and half a second after it. When they can't reach it, the test ends there
// and says what is on the screen.

#include <source_location>

#include "config/types/BuildingType.h"
#include "devserver/DevServer.h"
#include "engine/test/EngineTest.h"

enum class SceneType;

class GameTest : public EngineTest {
public:  // also for the lambdas of a table
    using Here = std::source_location;

    // ---- where he is ----
    static void EnterGame();                            // from the loading window on
    static void ComeHome(Here here = Here::current());  // the one way from a login to the city
    static void Relogin(Here here = Here::current());   // and home: he has what the server has
    static bool IsHome();
    static void Arrive(SceneType scene, Here here = Here::current());  // he is on his way there
    static void WaitUntil(const std::function<bool()>& isSo, double seconds = 30, Here here = Here::current());
    // Moves the clocks of the client and the server on, for queues. Timers hardly move: they count what is played.
    static void Skip(double seconds);

    // ---- what he sees ----
    // In a label that no window hides. A toast waits until the one before it has been there for two seconds.
    static testing::AssertionResult Sees(std::string_view words);
    static testing::AssertionResult SeesNode(std::string_view path);
    static Ptr<Node> NodeNamed(std::string_view path, Here here = Here::current());  // the front one that is shown
    static std::string TextOf(std::string_view path, Here here = Here::current());   // its labels, with " " between
    static std::string WhatHeSees();
    // Saves the picture, and fails for each of Sight's faults (ui/tools/Sight.h) that names none of `meant`.
    static void Look(const std::string& name, const std::vector<std::string>& meant = {}, Here here = Here::current());

    // ---- what he does. Of several, `beside` chooses the one in the row that says it: Press("Use", "Shield") ----
    static void Press(std::string_view words, std::string_view beside = "", Here here = Here::current());
    // A node by the end of its path: "mBtnClose", "Top/mBtnClose".
    static void Tap(std::string_view path, std::string_view beside = "", Here here = Here::current());
    static void Tap(Ptr<Node> node, Here here = Here::current());
    static void TapAt(Vector2 point);                                             // whatever is there; four frames
    static void TapBuilding(EnumBuildingType type, Here here = Here::current());  // after looking at it
    static void PressBack();
    // In place of what the field holds: the front one, or the one at that path. A "\n" at the end is the return key.
    static void Type(std::string_view text, std::string_view path = "", Here here = Here::current());
    static void Slide(float part, Here here = Here::current());                 // the front slider, 0 to 1
    static void ScrollTo(std::string_view words, Here here = Here::current());  // drags lists until it is seen
    static void Drag(Vector2 from, Vector2 way);
    static void Pinch(float from, float to);  // parts of the screen's width between the fingers
    static Vector2 Part(float x, float y);    // of the screen, from its lower left
    static Vector2 OnScreen(const Vector3& inScene);

protected:
    void SetUp() override;
    void TearDown() override;
    void StartAgain();  // he closes the program and opens it, on a fresh server; as far as SetUp goes

    // ---- the server's side ----
    SFSObject Sent(std::string_view command) const;  // the body of the last one; none when there was none
    std::vector<SFSObject> AllSent(std::string_view command) const;
    DevPlayer& Player() { return Server->Player(); }
    // One of the kingdom's. A moment later an alert welcomes him, which covers what he would tap.
    void JoinAlliance(const std::string& uid = "a1", int32_t rank = 1);
    double UntilMidnight();  // in seconds, for Skip
    void BeginNextDay();     // open pages have asked for its data

    std::string PlayerKind = "settled";  // a fixture's constructor may choose another
    Ref<DevServer> Server;

private:
    void StartGame();
};
