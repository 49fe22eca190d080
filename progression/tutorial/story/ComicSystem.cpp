/*
 * Shows the pages of a comic one after the other on a canvas, with a button above that ends it
 * early, and then takes the player home. PlayComic lets LoadComicCanvas make both views and starts
 * the routine PlayStory, which calls ComicOver at its end, as the button does at once. ComicOver
 * starts the clouds and leaves the clearing and the change of scene to mCloudTimer. While
 * mSkipView exists PlayComic plays nothing, so ClearComic has to come between two uses.
 */
#include "progression/tutorial/story/ComicSystem.h"

#include "activities/framework/ActivitySkins.h"
#include "app/audio/AudioSystem.h"
#include "app/platform/PlatformHelper.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "login/LoginSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/loading/LoadingWindow.h"
#include "ui/style/TabletScale.h"

class ComicCanvas : public UIView {};

// It shows nothing but its button, and lets all other taps through to the comic.
class ComicMainView : public UIView {
public:
    Ref<Node> SkipBtn;

private:
    void OnBind(Binder& node) override {
        node("SkipBtn", SkipBtn, [] { Systems().Comic()->ComicOver(); });
    }
};

namespace {

struct ComicPageItem : UIItem {
    explicit ComicPageItem(const std::string& page) { SetAsset("comicsystem/prefab/" + page + ".assetbundle"); }
};

// Three lines come one after the other, and go together.
class Comic_Label : public UIItem {
public:
    // As long as the whole sequence below: 3 * 1.5 + 0.5 = 5 seconds. PlayStory closes the label
    // after this time, so the 3 must stay equal to the number of captions that OnBind asks for.
    static constexpr double lineSeconds = 1.5, fadeSeconds = 0.5, Seconds = 3 * lineSeconds + fadeSeconds;

private:
    void OnBind(Binder& node) override { node("Layout/Label_{0}", mCaptions, 3); }

    void OnInitializeComponent() override {
        const Ref<TweenSequence> story = Tween::Sequence();
        for (const Ref<StyledText>& label : mCaptions) {
            const Callback<float> fade(label,
                                       [label = label.Raw()](float alpha) { label->SetColor({1, 1, 1, alpha}); });
            // Hides the line now. Its own tween starts later, for the third line after 3 seconds,
            // and until then the line would show with the colour of its asset.
            fade(0);
            story->Append(Tween::Value<float>(label, 0, 1, lineSeconds, fade));
        }
        const auto fadeOut = [this](float alpha) {
            for (const Ref<StyledText>& label : mCaptions) label->SetColor({1, 1, 1, alpha});
        };
        story->Append(Tween::Value<float>(this, 1, 0, fadeSeconds, {this, fadeOut}));
    }

    RefList<StyledText> mCaptions;
};

// With the half second before the first page and the 5 seconds of the caption, these times add up
// to 37.4 seconds.
constexpr struct ComicPage {
    const char* AssetName;
    double Seconds;
    bool CompleteClear = false;  // closes at its end; the others stay below the next
    bool StopsMusic = false;
    const char* Music = nullptr;
} comicPages[] = {
    {"comic_1", 3.3, true, true, "ar_photo"},
    {"comic_2", 4.2, true},
    {"comic_6_1", 4, false, true},
    {"comic_6_2", 5.1},
    {"comic_6_3", 1.8},
    {"comic_6_4", 3.5},
    {"comic_6_5", 4},
    {"comic_6_6", 6},
};

}  // namespace

ComicSystem::ComicSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

void ComicSystem::LoadComicCanvas() {
    // The highest layer below that of the button.
    if (!mCanvas) mCanvas = UIManager::CreateView<ComicCanvas>(ViewLayer::HurtWarning);
    if (!mSkipView) mSkipView = UIManager::CreateView<ComicMainView>(ViewLayer::Tips);
}

Ptr<Node> ComicSystem::Root() const { return mCanvas ? mCanvas->Root() : nullptr; }

void ComicSystem::PlayComic() {
    LoadingWindow::PresentedProgress().SetValue(1);
    // Comes before the check below, so the loading window also goes away when the comic is already
    // there.
    Systems().Login()->CloseLoadingWindow();
    if (mSkipView) return;
    LoadComicCanvas();
    mSkipView->SkipBtn->SetActive(true);  // hidden while the tower defence uses the canvas
    mStory = PlayStory();
    mStory.Start();
}

Routine ComicSystem::PlayStory() {
    // The caption comes before comic_6_1, 8 seconds in (0.5 + 3.3 + 4.2). It is found by the
    // page's address, so the loop must take the pages by reference, and a page put in before this
    // one moves the index.
    constexpr const ComicPage* afterTheCaption = &comicPages[2];
    co_await Wait::Seconds{0.5};
    for (const ComicPage& page : comicPages) {
        if (&page == afterTheCaption) {
            const Ref<Comic_Label> caption = mCanvas->AddSubitemToNode<Comic_Label>();
            co_await Wait::Seconds{Comic_Label::Seconds};
            caption->Close();
        }
        // Stopping comes first, as comic_1 does both: the old music ends, then its own begins. The
        // other way round it would silence itself.
        if (page.StopsMusic) Systems().Audio()->StopBgm();
        if (page.Music) Systems().Audio()->PlayBgm(page.Music);
        const Ref<UIItem> pageItem = Make<ComicPageItem>(page.AssetName);
        mCanvas->AddSubItemInstanceToNode(pageItem, Root());
        if (PlatformHelper::IsTablet()) pageItem->Root()->SetLocalScale(Vector3::One * TabletScale);
        co_await Wait::Seconds{page.Seconds};
        if (page.CompleteClear) pageItem->Close();
    }
    ComicOver();
}

// The routine isn't stopped here, so after a tap on the button the pages go on under the clouds
// until goHome clears them.
void ComicSystem::ComicOver() {
    const float seconds =
        UIManager::ShowEnterTransactionCloudAnim(nullptr, ActivitySkinController::GetSceneCloudType());
    const auto goHome = [this] {
        ClearComic();
        Systems().Scene()->TrySwitchScene(SceneType::Home);
    };
    mCloudTimer = Timer::After(seconds, {this, goHome});
}

void ComicSystem::ClearComic() {
    std::exchange(mStory, {}).Stop();
    if (const Ref<UIView> canvas = std::exchange(mCanvas, nullptr)) canvas->Close();
    if (const Ref<UIView> view = std::exchange(mSkipView, nullptr)) view->Close();
}

void ComicSystem::OnUnloaded() {
    // First of all, or the timer could still switch the scene after the system is unloaded.
    mCloudTimer.Dispose();
    ClearComic();
}
