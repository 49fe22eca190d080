#include <SDL.h>

#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Window.h"
#include "settings/SettingView.h"
#include "worldmap/core/MapTest.h"

namespace {

// Plays in a window that no graphics card serves. Only what has changed is drawn there, and it must show what a picture
// shows that is drawn whole.
class PictureTest : public MapTest {
protected:
    PictureTest() {
        ScreenSize = {360, 640};
        Downloads = true;  // troops march through the city
    }

    void OpenWindow() {
        Window::Open("test", Screen::Width(), Screen::Height());
        for (uint32_t id = 1; !mWindow; ++id) mWindow = SDL_GetWindowFromID(id);
        Engine::Events().OnAfterRender.AddListener({[this] { Compare(); }});
    }

    void Compare() {
        constexpr int apart = 5;  // what is wrong in a frame mostly stays wrong
        if (mFrames++ % apart) return;
        const Ref<Texture> whole = Frame::Capture();
        const int width = whole->Width(), height = whole->Height();
        const SDL_Surface* surface = SDL_GetWindowSurface(mWindow);
        ASSERT_TRUE(surface && surface->w == width && surface->h == height);
        std::string shown(static_cast<size_t>(width) * height * 4, '\0');
        SDL_ConvertPixels(width, height, surface->format->format, surface->pixels, surface->pitch,
                          SDL_PIXELFORMAT_RGBA32, shown.data(), width * 4);
        const std::string pixels = whole->Pixels();  // the bottom row first
        int others = 0;
        for (int y = 0; y < height; ++y)
            others += shown.compare(static_cast<size_t>(y) * width * 4, width * 4, pixels,
                                    static_cast<size_t>(height - 1 - y) * width * 4, width * 4) != 0;
        EXPECT_EQ(others, 0) << "rows, in frame " << mFrames;
        mChanged += std::exchange(mLast, shown) != shown;
    }

    SDL_Window* mWindow = nullptr;
    std::string mLast;
    int mFrames = 0, mChanged = 0;
};

TEST_F(PictureTest, WhatHasChangedIsAllThatIsDrawnAgain) {
    OpenWindow();
    Run(1);
    Drag(Part(0.5F, 0.5F), {100, 60});
    SettingView::Open();
    Run(1);
    PressBack();
    Run(1);
    Enter();
    // His troops leave for a monster.
    Push("push.world.march", {{"uuid", "a"},
                              {"ouid", Player().GameUid},
                              {"oType", 0},
                              {"mType", 6},
                              {"sType", 0},
                              {"tType", 9},
                              {"sp", DevWorld::PointOf(home)},
                              {"dp", DevWorld::PointOf({563, 640})},
                              {"st", Player().Now() - 1000},
                              {"et", Player().Now() + 20'000},
                              {"mt", 21'000}});
    Run(1);
    Drag(Part(0.5F, 0.5F), {-80, 50});
    EXPECT_GT(mChanged, 10);
}

}  // namespace
