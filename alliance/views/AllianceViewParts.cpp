/*
 * Helpers with which the alliance's windows fill in their widgets and texts. They keep no state of
 * their own: they work on the nodes handed to them or on the alliance system's current data, and
 * TeachOnce alone stores something lasting, a flag for each player and lesson.
 */
#include "alliance/views/AllianceViewParts.h"

#include "app/localization/LocalizationService.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/layout/Layout.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "progression/tutorial/GuideSystem.h"

namespace Alliances {

void ShowIcon(Ptr<AdvancedImage> image, const std::string& sprite) {
    image->SetSprite(SpriteCollectionManager::GetSprite(sprite));
}

void TurnArrow(Ptr<Node> arrow, bool isOpen) { arrow->SetLocalRotation(Quaternion::Euler(0, 0, isOpen ? -90 : 0)); }

void MirrorRowsForArabic(Ptr<Node> column) {
    if (!LocalizationService::Instance().IsArabic()) return;
    for (const Ref<Node>& row : column->Children()) {
        row->Get<HorizontalLayout>()->ChildAnchor = TextAnchor::MiddleRight;
        // Each part in turn goes to the front, so A B C becomes B A C and then C B A. A second
        // call on the same column would turn it back.
        for (const Ref<Node>& part : row->Children()) part->SetSiblingIndex(0);  // reverses them
    }
}

void ShowPrice(Ptr<IconNumberButton> button, int32_t gold) {
    if (gold > 0) {
        button->SetSpriteName(IconSpriteName(IconType::Gold));
        button->SetNumberText(std::to_string(gold));
    } else {
        button->SetIconSprite(nullptr);
        button->SetNumberText(Lang::GetString(Lang::Free));
    }
}

void AllowLongText(Ptr<InputField> input) {
    input->SetCharacterLimit(MaxTextLength);
    input->SetLineType(InputField::LineType::MultiLineNewline);
}

std::string LanguageName(const AllianceModel& alliance) {
    return alliance.Language.empty() ? Lang::GetString(115600) : Lang::Find(alliance.Language);  // "All languages"
}

void TeachOnce(const std::string& key, Section_Index_Enum lesson) {
    const std::string flag = key + Me().Uid;
    if (UserDefaultSecured::GetBoolForKey(flag)) return;
    Systems().Guide()->GuideExecutive.StartSpecificSection(lesson);
    // Stored and flushed at once, so that the lesson doesn't come back if the app ends soon after.
    UserDefaultSecured::SetBoolForKey(flag, true);
    UserDefaultSecured::Flush();
}

int32_t SecondsUntilGifts() {
    const AllianceGiftController& gifts = System().AllianceGiftController;
    const int64_t left =
        gifts.LastGetRewardTimeSeconds + gifts.RewardIntervalTimeSeconds - TimeHelper::GetWorldTimestampInSec();
    // With a last reward at 1000 and an interval of 600, the time 1200 leaves 400, while 1700
    // gives -100 and so 0. The upper bound keeps the narrowing cast from wrapping.
    return static_cast<int32_t>(std::clamp<int64_t>(left, 0, INT32_MAX));
}

}  // namespace Alliances
