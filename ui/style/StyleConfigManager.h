#pragma once
// Defines all styles. Texts and buttons with the same style share one description.

#include "engine/draw/Font.h"
#include "engine/draw/Sprite.h"
#include "ui/style/StyleIds.h"

struct TextStyle {
    TextStyleEnum Uid = NoTextStyle;
    Ref<::Font> Font;  // none: the default one
    int32_t Size = 14;
    ::Color Color;
    float Opacity = 100;  // in percent
    Vector2 ShadowOffset;
    ::Color ShadowColor{0, 0, 0, 0}, Warning{0, 0, 0, 0};

    void ListFields(Fields& f);
};

struct ButtonStyle {
    ButtonStyleEnum Uid = NoButtonStyle;
    bool DisableText = false;  // the pictures need no text
    Ref<Sprite> DefaultBG, DisabledBG, PressedBG;
    TextStyleEnum DefaultTextStyle = NoTextStyle;
    TextStyleEnum DisabledTextStyle = NoTextStyle, PressedTextStyle = NoTextStyle;  // none: those of the default one
    Vector2 Size;  // of a new button; none: that of its picture

    void ListFields(Fields& f);
};

// By id. Of several with one id the last one counts.
template <class T>
class StyleConfig : public Asset {
public:
    std::vector<T> styles;

    Ptr<const T> GetStyleByIndex(int32_t id) const {
        auto [found, isNew] = mStylesById.try_emplace(id, nullptr);
        if (isNew)
            for (const T& style : styles)
                if (static_cast<int32_t>(style.Uid) == id) found->second = &style;
        return found->second;
    }
    void ListFields(Fields& f) override { f("styles", styles); }

private:
    mutable std::unordered_map<int32_t, const T*> mStylesById;
};

class TextStyleConfig final : public StyleConfig<TextStyle> {
public:
    Ref<Font> defaultFontField;  // none: the engine's

    void ListFields(Fields& f) override;
    void OnLoaded() override;

private:
    // All sizes of a family share their colours.
    struct Family {
        std::string name;
        Color color, shadow{0, 0, 0, 0}, warning{1, 0.48f, 0.4f, 1};
        void ListFields(Fields& f) { f("name", name)("color", color)("shadow", shadow)("warning", warning); }
    };
    void AddStylesOf(const Family& family);

    std::vector<int32_t> mSizes;  // from huge to small
    std::vector<Family> mFamilies;
};

class ButtonStyleConfig final : public StyleConfig<ButtonStyle> {};

class StyleConfigManager final : public Asset {
public:
    static StyleConfigManager& Instance();                                  // loaded at its first use, for good
    static void SetConfigManagerInstance(Ref<StyleConfigManager> manager);  // nobody calls it yet

    // None for an id that no style has. Without a configuration: a plain look.
    Ptr<const TextStyle> GetTextStyle(TextStyleEnum styleEnum) const;
    Ptr<const ButtonStyle> GetButtonStyle(ButtonStyleEnum styleEnum) const;
    Ptr<Font> GetDefaultFontField() const;

    void ListFields(Fields& f) override;

    Ref<TextStyleConfig> m_textStyleConfig;
    Ref<ButtonStyleConfig> m_buttonStyleConfig;
};
