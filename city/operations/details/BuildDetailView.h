#pragma once
// What a building gives at its level. Here he can pack it, or cancel its job.

#include "city/buildings/effects/BuffLineModel.h"
#include "city/operations/BuildFocusView.h"
#include "ui/cells/InfoDetailCell.h"

class QueueInfo;

class BuildDetailItemData : public InfoDetailsInfo,
                            public IDetailsOneValue,
                            public IDetailsIcon,
                            public IDetailsDefaultTextureBG {
public:
    BuildDetailItemData(BuffLineModel line, Ptr<BuildingModel> prison) : Line(std::move(line)), Prison(prison) {}

    const BuffLineModel Line;
    const Ref<BuildingModel> Prison;  // for the heading with the countdown of its effect

    std::string GetDetailsStr() const override { return Line.Name; }
    std::string GetIconStr() const override { return Line.Icon; }
    std::string GetValueStr() const override;
};

class BuildDetailView : public BuildFocusView {
public:
    void ShowBuildDetail(Ptr<BuildingLogic> logic, const RefList<BuildDetailItemData>& dataList);

private:
    void OnBind(Binder& node) override;
    void OnCancelOrPack();
    bool IsButtonOutdated(const BuildingModel& model) const;
    void AskToCancel(const QueueInfo& queue);
    void CancelJob(const std::string& queueUuid);

    Ref<StyledText> mBuildSummary;
    Ref<Node> mListTitle;
    Ref<TableView> mDetails;
    Ref<StyledButton> mLeftButton;
    Ref<BuildingLogic> mTargetLogic;
    bool mHadJob = false;  // the building was at work when this opened, and the left button's text is about that
};
