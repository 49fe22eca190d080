/*
 * An alert for one plane, given through SetData with the kind of attributes to show; it keeps a
 * fold flag for each section.
 */
#pragma once
// All effects of one plane, in four sections that fold.

#include "airforce/core/AirplaneInfo.h"
#include "ui/windows/CommonAttributesView.h"

class AirPlaneAttrView : public CommonAttributesView {
public:
    void SetData(const Ref<AirplaneInfo>& plane, EnumShowAttrType showType);

private:
    // SectionCount stays last: it is the size of mIsFolded.
    enum Section { ComponentSection, ScienceSection, EquipSection, PlaneSection, SectionCount };

    void ShowSections();
    bool IsListed(GameEffect effect) const;
    AttrDataList GetNormalEffectList(const AfEffects& effects) const;
    AttrDataList GetEquipAttrList() const;  // in three groups
    AttrDataList RowsOfRolledEffects() const;
    AttrDataList RowsOfSeriesEffects() const;
    AttrDataList RowsOf(Section section) const;
    void GoTo(Section section);

    Ref<AirplaneInfo> mPlane;
    EnumShowAttrType mShowAttrType = EnumShowAttrType::All;
    // Indexed by Section. The empty braces make each flag false, so nothing starts folded.
    std::array<bool, SectionCount> mIsFolded{};
};
