#pragma once
// The table of what something does at each level: the effects of a research, a talent, a skill. The lines are given, or
// derived from a table's cell:
//
//   auto body = OpenAlert<SmallMoreDetailView>({ViewLayer::Tips});
//   body->SetAnalyzor(SimpleSmallMoreDetailViewAnalyzor(name, row->Information, EnumEffShowType::Percent));

#include "config/Cells.h"
#include "ui/alerts/UIAlertBody.h"

class AdvancedImage;
class StyledText;

// A heading, or a name and what stands behind it.
struct SmallMoreDetailItemData {
    bool IsTitle = false;
    std::string Title, ItemName;
    std::vector<std::string> ContentList;
};
using SmallMoreDetailItemDataList = std::vector<SmallMoreDetailItemData>;

class IContentAnalyzor {
public:
    virtual ~IContentAnalyzor() = default;
    virtual const std::string& Title() const = 0;
    virtual SmallMoreDetailItemDataList Analysis() const = 0;
};

class ScienceSmallMoreDetailViewAnalyzor : public IContentAnalyzor {
public:
    enum class ScienceSmallMoreDetailDisplayType { None = 0, Percent = 1, Number = 2 };  // none: in percent

    ScienceSmallMoreDetailViewAnalyzor(std::string title, const Information& contents)
        : mTitle(std::move(title)), mContents(contents) {}
    ScienceSmallMoreDetailDisplayType DisplayType = ScienceSmallMoreDetailDisplayType::None;
    const std::string& Title() const override { return mTitle; }
    SmallMoreDetailItemDataList Analysis() const override;

private:
    std::string mTitle;
    const Information& mContents;  // of a table: it stays
};

enum class EnumEffShowType : int32_t { UnDefined = 0, Percent = 1, Absolute = 2 };  // undefined: in percent

// The same under a title line.
class SimpleSmallMoreDetailViewAnalyzor : public IContentAnalyzor {
public:
    SimpleSmallMoreDetailViewAnalyzor(std::string title, const Information& information, EnumEffShowType showType)
        : mTitle(std::move(title)), mContents(information), mShowType(showType) {}
    const std::string& Title() const override { return mTitle; }
    SmallMoreDetailItemDataList Analysis() const override;

private:
    std::string mTitle;
    const Information& mContents;
    EnumEffShowType mShowType;
};

class SmallMoreDetailItem : public UIItem {
public:
    void Binding(const SmallMoreDetailItemData& data, int dataIndex);

protected:
    void OnBind(Binder& node) override;

private:
    void AddCell();

    Ref<StyledText> mHeading, mCaption;
    Ref<Node> mStripe, mContent, mCellsPlace;
    std::vector<Ref<StyledText>> mCells;  // used again from row to row
};

class SmallMoreDetailView : public UIAlertBody {
public:
    void SetData(const std::string& title, const SmallMoreDetailItemDataList& dataList);
    void SetAnalyzor(const IContentAnalyzor& analyzor) { SetData(analyzor.Title(), analyzor.Analysis()); }

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mAlertTitle;
    Ref<TableView> mDetails;
};
