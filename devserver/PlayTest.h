#pragma once
// The fixture of a feature's tests. It begins at home, logged in as the settled player, on a phone's screen; GameTest.h
// lists what he can see and do. An error in the log fails the test unless it was expected, and so does a command that
// the game server doesn't know.
//
//   using TrainTest = PlayTest;
//   TEST_F(TrainTest, TroopsAreTrained) {
//       TapBuilding(EnumBuildingType::BARRACK1);
//       Press("Train");
//       Look("train");
//       EXPECT_EQ(Sent("army.add").GetInt("num"), 20);
//       Relogin();
//       EXPECT_TRUE(Sees("Training"));
//   }
//   TEST_F(TrainTest, Gallery) {
//       Gallery({
//           {"troop-details", [] { Systems().Troops()->ShowDetails(); }, "Attack"},
//           {"dismiss", [] { DismissAlert::Open(107000); }},
//       });
//   }
//
// For a player with other data, override BeforeLogin; within a test, change Player() and Relogin().

#include "app/KelSystemManager.h"
#include "devserver/GameTest.h"

enum class EnumActivityEventType : int32_t;

class PlayTest : public GameTest {
protected:
    // A window that no walk passes.
    struct Exhibit {
        std::string name;  // of its picture
        std::function<void()> open;
        std::string says = "";
    };

    void SetUp() override;
    void TearDown() override;
    virtual void BeforeLogin() {}
    void PlayAs(const std::string& kind);  // the program anew, up to home: "new", "settled", "veteran"

    // Opens each, looks at it and closes it.
    static void Gallery(const std::vector<Exhibit>& exhibits, Here here = Here::current());
    static void CloseWindows();

    // An event's page, and the dot on its tab: of the one that Server->Activities names, or of that type.
    void OpenEvent();
    static void OpenEvent(EnumActivityEventType type);
    bool HasDot() const;
    static bool HasDot(EnumActivityEventType type);

    // What he has, as his client knows it.
    static int64_t Gold();
    static int64_t Wood();
    static int64_t Food();  // his troops eat some every ten minutes
    static int32_t Owned(int32_t item);

    // Errors that contain this may be logged, and one must be.
    void ExpectError(const std::string& part) { mExpectedErrors.push_back(part); }
    static std::vector<std::string> TakeErrors();  // those so far, which then don't count
    static std::vector<std::string> Warnings();    // so far; they fail no test by themselves

    // A fixture's constructor may choose otherwise.
    Vector2 ScreenSize{720, 1280};
    bool BeginsAtHome = true;  // or in the loading window
    bool Downloads = false;    // what isn't in the package is served: troops in the city, heroes' figures

    void Begin();  // what SetUp does once the program runs

private:
    EnumActivityEventType OnlyEvent() const;

    std::vector<std::string> mExpectedErrors;
};
