#pragma once
// The room in which a draw is unpacked: a box for each thing, which a finger opens. The camera flies to those of
// heroes.

#include <deque>

#include "engine/core/Disposable.h"
#include "engine/object/Node.h"
#include "ui/items/ItemPresenterInfo.h"

class BoxCollider;
class Camera;
class CameraEntity;
class HeroRecruitPlayAnimationView;

enum class EnumHeroRecruitAniSkin { Defult, LinkRecruit };

class HeroRecruitAnimationController : public Counted {
public:
    static constexpr size_t sMaxItemCount = 10;  // further things get no box

    HeroRecruitAnimationController();
    void OnMade() override;

    Callback<ItemPresenterInfoList> OnPlayCompleted;  // once, with all things, however the play ends
    EnumHeroRecruitAniSkin AniSkin = EnumHeroRecruitAniSkin::Defult;

    void PlayAnimation(const ItemPresenterInfoList& showItems);
    void OpenBox(size_t index);
    void OnTouch(Vector2 point);
    void EndAnimation();
    void Dispose();

    Vector2 BoxOnScreen(size_t index) const;  // for tests

private:
    struct ItemBoxPosition {
        Ref<Node> Point, CameraPoint;
        Ref<BoxCollider> Collider;
    };
    struct ItemBoxEntity {
        Ref<Node> Model, Particle;
        bool IsOpened = false;
    };

    Ref<Node> Instantiate(const std::string& name, Ptr<Node> parent);
    bool LoadRoom();
    bool BuildBoxes();
    void StartIntro();
    void OnIntroEnd();
    void HideRoom();
    bool IsSingle() const { return mWon.size() == 1; }

    // ---- steps. They run one after the other, and each ends with NextStep ----
    void Queue(std::function<void()> step) { mSteps.push_back(std::move(step)); }
    void NextStep();
    void After(double seconds, std::function<void()> call);
    void FlyTo(Ptr<Node> point);
    void Open(size_t index);
    void Reveal(size_t index);

    DisposableGroup mBundles;
    Ref<CameraEntity> mSceneCamera;  // hidden from the first play on
    Ref<Node> mRoomScene, mStage, mMainCameraPoint, mSecondCameraPoint;
    Ref<Camera> mAnimatedCamera;
    std::vector<ItemBoxPosition> mBoxPlaces;

    Ref<HeroRecruitPlayAnimationView> mView;
    ItemPresenterInfoList mWon;
    std::vector<ItemBoxEntity> mBoxes;
    std::deque<std::function<void()>> mSteps;
    bool mIsStepRunning = false;
};
