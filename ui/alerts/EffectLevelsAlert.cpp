/*
 * Shows an effect's title, icon and description above a list of its values by level, where SetData
 * fills the head and hands one pair for each level to the item class below.
 */
#include "ui/alerts/EffectLevelsAlert.h"

#include "ui/ViewParts.h"

namespace {

class CrazyRobotWeaponEffectItem : public UIItem {
public:
    void Binding(const std::pair<int32_t, std::string>& level) {
        // Level 3 reads "Lv.3"; the value is shown as it comes, so the caller formats it.
        mLevel->SetText(Format("Lv.{0}", level.first));
        mValue->SetText(level.second);
    }

private:
    void OnBind(Binder& node) override { node("mLblLevel", mLevel)("mLblValue", mValue); }

    Ref<StyledText> mLevel, mValue;
};

}  // namespace

void CrazyRobotWeaponEffectInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Top/mIcon", mIcon)("Top/mLblDesc", mDescription)("mEffects", mEffects);
}

void CrazyRobotWeaponEffectInfoAlert::SetData(const std::string& title, const std::string& content,
                                              const std::string& icon, const OrderedMap<int32_t, std::string>& values) {
    mTitle->SetText(title);
    mDescription->SetText(content);
    mIcon->SetHotImageId(icon);
    // Copied into a vector of pairs, the form that Binding takes one by one; the rows keep the
    // map's order.
    std::vector<std::pair<int32_t, std::string>> levels;
    for (const auto& [level, value] : values) levels.emplace_back(level, value);
    ShowItems<CrazyRobotWeaponEffectItem>(mEffects, levels);
}
