#pragma once
// The hand with which something in the scene points at itself for five seconds.

#include "engine/core/Disposable.h"

class GuideHand;
class HudView;
class Node;

class GuildHandProperty : public Counted {
public:
    ~GuildHandProperty() override;

    Ptr<::GuideHand> GuideHand() const;  // none after its time
    void ShowGuideHand(Ptr<HudView> hudView, Ptr<Node> follow);
    void Hide();

private:
    void CloseHand();

    Ref<::GuideHand> guideHand;
    Disposable autoClose;
};
