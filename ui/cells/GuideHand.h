#pragma once
// A hand that points at what the player should tap. It lies over that node, and ends with it.

#include "ui/core/UIObject.h"

enum class QuestJumperPlayerEvent : int32_t;

class GuideHand : public UIItem {
public:
    void SetDirection(float angle, bool flip);  // degrees: 0 from below, 90 from the right; flip mirrors it
    // The finger's tip leaves the middle of its target, which is that large, for the edge where the hand hides the
    // fewest words and buttons.
    void TouchEdge(Vector2 targetSize);
    void TouchEdge();                      // of the node that it was added to
    void AutoRemoveSelf(float delayTime);  // seconds
    static void PointBriefly(UIContainer& view, Ptr<Node> target);
    void ShowWithJumperEvent(QuestJumperPlayerEvent evt);  // it goes at the next event of that group
    void CloseSilently();                                  // nobody has done what it showed

protected:
    void OnDestroy() override;

private:
    bool mIsSilent = false;
};
