#pragma once
// The curtain of clouds that covers the screen while a scene is switched. UIManager plays it:
//
//   float seconds = UIManager::ShowEnterTransactionCloudAnim(onCovered);     it closes over the old scene
//   UIManager::PlayExitTransactionAnimWithAutoClose(onOpen);                 it opens on the new one and is gone

#include "engine/core/Disposable.h"
#include "ui/core/UIView.h"

class AlphaGroup;
class ClipPlayer;

enum class EnumCloudView {
    Default = 0,
    // Scenes ask for the next three, but get the plain one. Nothing in the game opens any of these now.
    MetalWarHead = 1,
    EnterRTS = 2,
    ExitRTS = 3,
    BuildCity = 4,
    CollectRes = 5,
    RTSBattle = 6,
};

class CloudAnimView : public UIView {
public:
    explicit CloudAnimView(EnumCloudView type = EnumCloudView::Default);

    // Both return their duration in seconds, and call back exactly once: at the end, when the other half interrupts
    // them, or at once when there is nothing left to play. Only a curtain that is closed from outside drops its
    // callbacks.
    float PlayEnterAnim(Callback<> onComplete = nullptr);
    float PlayExitAnimAndAutoClose(Callback<> onComplete = nullptr);
    bool IsAnimating() const { return mHalf != Half::None; }  // also while it stays closed

protected:
    void OnBind(Binder& node) override;

private:
    enum class Half { None, Entering, Covered, Exiting };
    void PlayClip(bool enters, float seconds);
    void ShowPart(bool enters);
    float Play(Half newHalf, Callback<> onComplete);
    void OnPlayed();
    void ShowRing();
    void TellWaiting();

    const struct CloudKind& mKind;
    Ref<ClipPlayer> mAnimation;
    Ref<AlphaGroup> mTip;
    Ref<Node> mPartPlace;
    Ref<UIItem> mPart, mBusyRing;
    Half mHalf = Half::None;
    double mEnd = 0;  // of the half that plays, in game time
    SafeAction<> mCallbacks;
};

// Other curtains, for views that open one themselves.
template <EnumCloudView TYPE>
struct CloudAnimViewOf : CloudAnimView {
    CloudAnimViewOf() : CloudAnimView(TYPE) {}
};
using CloudAnimView_MetalWarHead = CloudAnimViewOf<EnumCloudView::MetalWarHead>;  // nearly a cut
using CloudAnimView_BuildCity = CloudAnimViewOf<EnumCloudView::BuildCity>;        // this and the next two with a tip
using CloudAnimView_CollectRes = CloudAnimViewOf<EnumCloudView::CollectRes>;
using CloudAnimView_RTSBattle = CloudAnimViewOf<EnumCloudView::RTSBattle>;
using CloudAnimView_RTS_Enter = CloudAnimViewOf<EnumCloudView::EnterRTS>;
using CloudAniView_RTS_Exit = CloudAnimViewOf<EnumCloudView::ExitRTS>;
