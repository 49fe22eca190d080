/*
 * Shows one hand at a time on a HUD and closes it after five seconds or when its owner goes; Hide
 * keeps the hand for the next call to show again.
 */
#include "scene/properties/GuildHandProperty.h"

#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/cells/GuideHand.h"
#include "ui/main/HudView.h"

constexpr double shownFor = 5;  // seconds

GuildHandProperty::~GuildHandProperty() { AutoCloseGuideHand(); }

Ptr<GuideHand> GuildHandProperty::GuideHand() const { return guideHand; }

void GuildHandProperty::ShowGuideHand(Ptr<HudView> hudView, Ptr<Node> follow) {
    if (GuideProvider::IsInTutorial()) return;  // which has a hand of its own
    if (guideHand)
        guideHand->Show();
    else
        guideHand = hudView->CreateHud<::GuideHand>(follow);
    // Hiding doesn't stop this timer; showing again starts the five seconds over.
    autoClose = Timer::After(shownFor, {this, &GuildHandProperty::AutoCloseGuideHand});
}

void GuildHandProperty::Hide() {
    if (guideHand) guideHand->Hide();
}

void GuildHandProperty::AutoCloseGuideHand() {
    if (Ref<::GuideHand> hand = std::exchange(guideHand, nullptr)) hand->Close();
}
