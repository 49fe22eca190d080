/*
 * Lends pictures to rich labels from one shared pool and keeps the emoji that were drawn for them.
 * An emoji takes two steps: its Unicode string is drawn once and gets a number, and that number,
 * used as a sprite name, later leads back to the picture. Both steps go through the registered
 * loader. The game's own loader turns to the shared controller again for numbers, so a number
 * means something only to the controller that gave it out.
 */
#include "ui/richtext/UIRichTextController.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/core/Slot.h"
#include "engine/draw/Font.h"
#include "engine/object/Stage.h"
#include "engine/text/Parse.h"
#include "ui/effects/NeutralPicture.h"

namespace {
Slot<Ref<UIRichTextController>> sharedController;
constexpr int emojiPixels = 32;
}  // namespace

// ---- the game's sprites ----

Ref<Sprite> UIRichTextSpriteLoader::LoadEmojiSprite(const std::string& spriteName) {
    // Numbers come first, so a collection sprite whose name is a number can't be reached from a
    // label.
    if (auto number = ParseNumber<int32_t>(spriteName))
        return UIRichTextController::Instance()->GetSystemEmojiSprite(*number);
    const Ref<Sprite> sprite = SpriteCollectionManager::GetSprite(spriteName);
    return NeutralPicture::Is(sprite) ? nullptr : sprite;  // players type these tags, too
}

Ref<Sprite> UIRichTextSpriteLoader::LoadSystemSprite(const std::string& unicodeString) {
    Ref<Texture> emoji = Font::DrawEmoji(unicodeString, emojiPixels, emojiPixels);
    return emoji ? Sprite::Create(emoji, Vector2{0, 0}) : nullptr;
}

// ---- the pool ----

Ptr<UIRichTextController> UIRichTextController::Instance() {
    if (!*sharedController) {
        Ref<Node> node = Node::Create("UIRichTextController");
        Stage::Keep(node);
        *sharedController = node->Add<UIRichTextController>();
    }
    return *sharedController;
}

Ref<AdvancedImage> UIRichTextController::PopEmojiImage() {
    Ref<AdvancedImage> image;
    while (!image && !mImages.empty()) {  // one that was destroyed is none
        image = mImages.back();
        mImages.pop_back();
    }
    if (!image) {
        Ref<Node> node = Node::CreateRect("ImageGo", GetNode());
        node->SetPivot({0, 1});
        image = node->Add<AdvancedImage>();
        image->SetHitTarget(false);  // the label is clicked, not what lies on it
        image->SetKeepsAspect(true);
    }
    // A used picture comes back with the colour and state of its last label, so these are reset.
    // Sprite, size and parent are left to the borrower.
    image->SetColor({1, 1, 1, 1});
    image->SetEnabled(true);
    image->SetActive(true);
    return image;
}

// Takes back a picture and moves it under the pool's own node, away from the label's. Hand each
// one back once: if pushed twice, it would be lent to two labels.
void UIRichTextController::PushEmojiImage(Ptr<AdvancedImage> image) {
    if (!image) return;
    image->SetSprite(nullptr);
    image->SetActive(false);
    image->GetNode()->SetParent(GetNode());
    mImages.push_back(image);
}

// ---- sprites ----

Ref<Sprite> UIRichTextController::LoadEmojiSprite(const std::string& name) {
    return mUiRichTextLoader ? mUiRichTextLoader->LoadEmojiSprite(name) : nullptr;
}

Ref<Sprite> UIRichTextController::LoadLineSprite() {
    return mUiRichTextLoader ? mUiRichTextLoader->LoadLineSprite() : nullptr;
}

// The number is the index in mSystemEmojis, so the first emoji drawn gets 0. Nothing is removed
// from that list, which keeps old numbers valid. A failed drawing isn't remembered and is tried
// again at the next call.
std::optional<int32_t> UIRichTextController::LoadSystemEmojiSprite(const std::string& unicodeString) {
    if (auto known = mEmojiNumbers.find(unicodeString); known != mEmojiNumbers.end()) return known->second;
    Ref<Sprite> sprite = mUiRichTextLoader ? mUiRichTextLoader->LoadSystemSprite(unicodeString) : nullptr;
    if (!sprite) return {};
    mSystemEmojis.push_back(sprite);
    return mEmojiNumbers[unicodeString] = static_cast<int32_t>(mSystemEmojis.size()) - 1;
}

Ref<Sprite> UIRichTextController::GetSystemEmojiSprite(int32_t number) const {
    return number >= 0 && number < static_cast<int32_t>(mSystemEmojis.size()) ? mSystemEmojis[number] : nullptr;
}
