#include "ui/cells/GuideHand.h"

#include "app/audio/UIPlayAudio.h"
#include "engine/Engine.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "progression/tutorial/GuideProvider.h"

GuideHand::GuideHand() { SetAsset("guidehand"); }

void GuideHand::SetDirection(float angle, bool flip) {
    Root()->SetRotation(Quaternion::Euler(0, 0, angle));
    Root()->SetLocalScale({flip ? -1.0f : 1.0f, 1, 1});
}

void GuideHand::AutoRemoveSelf(float delayTime) {
    Timer::After(delayTime, {this, &GuideHand::Close}).AddTo(Disposables());
}

void GuideHand::PointBriefly(UIContainer& view, Ptr<Node> target) {
    if (!target) return;
    const Ref<GuideHand> hand = view.AddSubitemToNode<GuideHand>(target);
    hand->AutoRemoveSelf(2.5f);
    const Vector3 wrist = hand->Root()->WorldPoint({0, -hand->GetSize().y * 0.75f, 0});
    if (Agent::GetUICamera()->WorldToScreen(wrist).y < 0) hand->SetDirection(180, /*flip=*/false);
}

// The tutorial has a hand of its own.
void GuideHand::ShowWithJumperEvent(QuestJumperPlayerEvent evt) {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    if (!jumps || GuideProvider::IsInTutorial()) return Close();
    SetDirection(0, evt == QuestJumperPlayerEvent::UIMain_WorldFind);
    const auto onEvent = [this, evt](QuestJumperPlayerEvent done) {
        if (QuestJumperPlayerEventGroup::HaveSameGroup(evt, done)) Close();
    };
    jumps->EventObservable.Subscribe({this, onEvent}).AddTo(Disposables());
}

void GuideHand::OnDestroy() {
    UIItem::OnDestroy();
    if (!Engine::IsQuitting()) UIPlayAudio::sDoPlayAudio()("button_lesson");
}
