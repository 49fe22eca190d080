// The windows that serve the game's flow.
#include "progression/tutorial/GuideTracker.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/cells/FlyCell.h"

namespace TD {
namespace {

// Keeps the one callback that waits between CloseLoading and its timer. It belongs to no window,
// so it doesn't depend on the loading window staying open.
Slot<Callback<>> afterLoading;

// Tips are the main game's toasts.
class tip_wnd : public UIAbstract {
public:
    tip_wnd() : UIAbstract(WindowLayer::Notice) {}

private:
    void OnInitComponent() override {}
    void OnOpen() override { Listen(RenderAPI::GRenderEvent().OnShowTip, {this, &tip_wnd::OnShowTip}); }
    // The leading :: picks the main game's UIManager instead of the one in TD.
    void OnShowTip(const std::string& tip, TipType) { ::UIManager::CreateToast(tip); }
};

}  // namespace

std::vector<WindowClass> CommonWindows() {
    return {TD_WINDOW(tip_wnd), TD_WINDOW(loading_wnd), TD_WINDOW(login_wnd), TD_WINDOW(full_window_wnd),
            TD_WINDOW(guide_wnd)};
}

// ---- loading ----

void loading_wnd::CloseLoading(int32_t delayMs, Callback<> delayCall) {
    *afterLoading = std::move(delayCall);
    // The slot is emptied before the call, so a callback that itself calls CloseLoading can leave
    // its own successor there.
    CounterManager::GetInstance()->AddCounter(delayMs, /*count=*/1, [] { std::exchange(*afterLoading, nullptr)(); });
}

// "The towers take their..."
void loading_wnd::OnInitComponent() { RenderAPI::SetTextLan(Content()->FindDeep("m_txttips")->Get<Text>(), 1900009); }

// ---- the comic ----

void login_wnd::OnInitComponent() {
    mView.InitComponent(GetWindowObj());
    ShrinkOnTablets({mView.m_panels});
    OnClick(mView.m_cartoon, &login_wnd::EndComic);
}

void login_wnd::OnOpen() {
    constexpr int32_t panelMs = 2200, wholeMs = 9000;
    GMTrackerHelperNew::TrackGuide_Progress("COMIC_BEGIN");
    // Reset on opening, as the same window object may be opened again.
    mHasEnded = false;
    mView.m_cartoon->SetActive(true);
    int32_t delayMs = 0;
    const RefList<Node> panels = mView.m_panels->Children();
    // Panel i appears after i * 2200 ms. Four panels come at 0, 2200, 4400 and 6600, and the last
    // stays until the comic ends at 9000. A sixth would be due at 11000, after the end.
    for (const Ref<Node>& panel : panels) {
        panel->SetActive(false);
        const int32_t buttonText = panel == panels.back() ? 2900037 : 2900007;  // "Continue", "Skip"
        After(delayMs, [this, panel, buttonText] {
            panel->SetActive(true);
            PopIn(panel);
            RenderAPI::SetTextLan(mView.m_cartoon->GetNode()->Find("Text")->Get<Text>(), buttonText);
        });
        delayMs += panelMs;
    }
    After(wholeMs, &login_wnd::EndComic);
}

void login_wnd::EndComic() {
    // Both the tap and the timer lead here; whichever is second must not report the end or run
    // ComicCallBack again.
    if (std::exchange(mHasEnded, true)) return;
    GMTrackerHelperNew::TrackGuide_Progress("COMIC_END");
    mView.m_cartoon->SetActive(false);
    ComicCallBack();
}

// ---- the backdrop ----

void full_window_wnd::OpenWith(const std::string& child, WindowData param) {
    if (Ptr<full_window_wnd> frame = UIManager::OpenWindowEX<full_window_wnd>())
        frame->SetOpenUICall({frame.Raw(), [=] { UIManager::OpenWindow(child, frame, param); }});
}

void full_window_wnd::OnInitComponent() {
    SetWindowCacheTime(0);  // OnOpen of a kept one would come before OpenWith has set its call
    OnClick(v_full_window_wnd(GetWindowObj()).m_btnClose, [this] {
        // The action runs before Close, while the windows over the backdrop are still there. It is
        // taken out first, so it can't run twice.
        std::exchange(mOnCloseButton, nullptr)();
        Close();
    });
}

void full_window_wnd::OnOpen() {
    BattleManager::Pause();
    FlyCell::Hide();
    std::exchange(mOnOpened, nullptr)();
}

// Resumes the battle paused in OnOpen, whichever way the backdrop is closed.
void full_window_wnd::OnClose() { BattleManager::Play(); }

}  // namespace TD
