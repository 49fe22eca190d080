/*
 * Loads the text and button styles and hands them out by enum value. Once the text config is
 * loaded, it expands each family into one style for each size and gives pure red and green in
 * markup the tones of their families. The manager is made at first use and stays in one shared
 * slot. Where it has no config or no font, its getters fall back to plain styles and the engine's
 * default font.
 */
#include "ui/style/StyleConfigManager.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/core/Slot.h"
#include "engine/ui/text/MarkupTones.h"

namespace {

Slot<Ref<StyleConfigManager>> loaded;

// "Red" and "green" in texts, and what is nearly so, get the tones of these families.
constexpr std::pair<uint32_t, std::string_view> pureColors[] = {{0xff0000ff, "KEL_Red"},   {0xff0500ff, "KEL_Red"},
                                                                {0xff1111ff, "KEL_Red"},   {0xfb0d1bff, "KEL_Red"},
                                                                {0x00ff00ff, "KEL_Green"}, {0x008000ff, "KEL_Green"}};

const TextStyle plainText;
// Any text style will do: without one, buttons would lose their labels.
const ButtonStyle plainButton{.DefaultTextStyle = TextStyleEnum{}};

}  // namespace

void TextStyle::ListFields(Fields& f) {
    f("id", Uid)("font", Font)("size", Size)("color", Color)("opacity", Opacity)("shadowOffset", ShadowOffset);
    f("shadowColor", ShadowColor)("warning", Warning);
}

void ButtonStyle::ListFields(Fields& f) {
    f("id", Uid)("hidesText", DisableText)("normal", DefaultBG)("pressed", PressedBG)("disabled", DisabledBG);
    f("text", DefaultTextStyle)("pressedText", PressedTextStyle)("disabledText", DisabledTextStyle)("size", Size);
}

void TextStyleConfig::ListFields(Fields& f) {
    StyleConfig::ListFields(f);
    f("defaultFont", defaultFontField)("sizes", mSizes)("families", mFamilies);
}

void TextStyleConfig::OnLoaded() {
    // The styles listed singly are set aside, so that those of the families can be put before
    // them.
    const std::vector<TextStyle> singleStyles = std::exchange(styles, {});
    for (const Family& family : mFamilies) {
        AddStylesOf(family);
        // A family named KEL_Red sets four entries of the markup table and KEL_Green two. Without
        // such a family their entries stay as they are.
        for (const auto& [pure, tone] : pureColors)
            if (family.name == tone) MarkupTones()[pure] = family.color.ToHex();
    }
    styles.insert(styles.end(), singleStyles.begin(), singleStyles.end());  // last, so that they count
}

void TextStyleConfig::AddStylesOf(const Family& family) {
    TextStyle style;
    // The family's "_Huge_" value is its first, and the loop below adds 1 for each size. So mSizes
    // must have the order of the enum's values, beginning with the huge one; a longer list would
    // run on into the values that follow. An unknown family is logged and gets no styles, while
    // the others still do.
    if (!ParseEnum(family.name + "_Huge_", style.Uid))
        return Log::Error("there is no family of text styles {0}", family.name);
    style.Color = family.color;
    style.Warning = family.warning;
    style.ShadowColor = family.shadow;
    // A shadow that can't be seen leaves the offset at the default of TextStyle.
    if (family.shadow.a > 0) style.ShadowOffset = {0, -2};
    for (int32_t size : mSizes) {
        style.Size = size;
        styles.push_back(style);
        style.Uid = static_cast<TextStyleEnum>(static_cast<int32_t>(style.Uid) + 1);
    }
}

void StyleConfigManager::ListFields(Fields& f) { f("texts", m_textStyleConfig)("buttons", m_buttonStyleConfig); }

StyleConfigManager& StyleConfigManager::Instance() {
    Ref<StyleConfigManager>& manager = *loaded;
    if (!manager) manager = Cast<StyleConfigManager>(StyleManagerConfigLoader().LoadManager());
    // Nothing was loaded, or something of another type. The empty manager is kept, so loading
    // isn't tried again at each call.
    if (!manager) manager = Make<StyleConfigManager>();
    return *manager;
}

// Null is ignored and the present manager stays. If this is called before Instance, nothing is
// loaded. References that Instance gave out earlier still mean the former manager, so don't keep
// them across this call.
void StyleConfigManager::SetConfigManagerInstance(Ref<StyleConfigManager> manager) {
    if (manager) *loaded = std::move(manager);
}

// The plain style only stands in for a missing config; which style an unknown value gets is up to
// the config.
Ptr<const TextStyle> StyleConfigManager::GetTextStyle(TextStyleEnum styleEnum) const {
    return m_textStyleConfig ? m_textStyleConfig->GetStyleByIndex(static_cast<int32_t>(styleEnum)) : &plainText;
}

Ptr<const ButtonStyle> StyleConfigManager::GetButtonStyle(ButtonStyleEnum styleEnum) const {
    return m_buttonStyleConfig ? m_buttonStyleConfig->GetStyleByIndex(static_cast<int32_t>(styleEnum)) : &plainButton;
}

Ptr<Font> StyleConfigManager::GetDefaultFontField() const {
    Ref<Font> configured = m_textStyleConfig ? m_textStyleConfig->defaultFontField : nullptr;
    return configured ? configured : Font::Default();
}
