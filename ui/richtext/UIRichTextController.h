#pragma once
// The pictures that lie on rich labels and the bars under their links: all labels share one pool of them.

#include <optional>
#include <unordered_map>

#include "ui/effects/AdvancedImage.h"

// Where the sprites of rich labels come from. Each function may return none.
class IUIRichTextLoader {
public:
    virtual ~IUIRichTextLoader() = default;
    virtual Ref<Sprite> LoadEmojiSprite(const std::string& spriteName) = 0;
    virtual Ref<Sprite> LoadLineSprite() = 0;
    virtual Ref<Sprite> LoadSystemSprite(const std::string& unicodeString) = 0;
};

// The game's loader: a number is an emoji's picture, any other name a sprite of the collections.
class UIRichTextSpriteLoader : public Counted, public IUIRichTextLoader {
public:
    Ref<Sprite> LoadEmojiSprite(const std::string& spriteName) override;
    Ref<Sprite> LoadLineSprite() override { return nullptr; }
    Ref<Sprite> LoadSystemSprite(const std::string& unicodeString) override;
};

class UIRichTextController : public Component {
public:
    static Ptr<UIRichTextController> Instance();

    // Until there is one, labels have neither pictures nor emoji.
    void RegisterUIRichTextLoader(Ref<IUIRichTextLoader> loader) { mUiRichTextLoader = std::move(loader); }
    Ptr<IUIRichTextLoader> UiRichTextLoader() const { return mUiRichTextLoader; }

    Ref<AdvancedImage> PopEmojiImage();
    void PushEmojiImage(Ptr<AdvancedImage> image);

    Ref<Sprite> LoadEmojiSprite(const std::string& name);
    Ref<Sprite> LoadLineSprite();
    // The number of this emoji's picture, which is drawn once; none when it can't be.
    std::optional<int32_t> LoadSystemEmojiSprite(const std::string& unicodeString);
    Ref<Sprite> GetSystemEmojiSprite(int32_t number) const;

private:
    Ref<IUIRichTextLoader> mUiRichTextLoader;
    RefList<AdvancedImage> mImages;  // free ones
    RefList<Sprite> mSystemEmojis;
    std::unordered_map<std::string, int32_t> mEmojiNumbers;
};
