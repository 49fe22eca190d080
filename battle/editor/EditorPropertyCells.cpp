/*
 * Turns property models into table rows and opens the window that fits a model's type. Text is
 * typed in the row itself and goes to the model at once; lists and choices open a window, whose
 * end saves the model and then refreshes the row that opened it. A class opens a window with rows
 * of the same kind, so models can be nested. Models are shared between rows and windows, which is
 * why a change made in one shows in the other after a refresh.
 */
#include "battle/editor/EditorPropertyCells.h"

#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"

namespace {

// ---- rows ----

class EditorRTSProperty : public UIItem {
public:
    void Binding(const Ref<IPropertyModel>& model) {
        mModel = model;
        Refresh();
    }

private:
    void OnBind(Binder& node) override {
        node("mName", mName);
        node("mValue", mValue);
        node("inp", mInputField);
        // Refresh is passed as the completion, so the row shows the new value after a list or
        // choice window is done.
        node("mFix", mEditButton, [this] {
            EditorPropertyDetailFactory::CreatePropertyDetailView(mModel, {this, &EditorRTSProperty::Refresh});
        });
    }

    // Brings the row in line with its model, which is refreshed first so that name and value are
    // current. Strings get the input field, other types a text and the edit button.
    void Refresh() {
        const bool isTyped = mModel->Type == EnumEditorProperty::Type_String;
        mModel->Refresh();
        mName->SetText(mModel->Name);
        mEditButton->SetActive(!isTyped);
        mValue->SetActive(!isTyped);
        mInputField->SetActive(isTyped);
        // Cleared before the text is set, so that filling the field doesn't count as typing, and
        // so that repeated refreshes don't pile up listeners. It precedes the early return, which
        // leaves a row of another type without one.
        mInputField->onValueChanged.Clear();
        if (!isTyped) return mValue->SetText(mModel->Value);
        mInputField->SetText(mModel->Value);
        mInputField->onValueChanged.AddListener({this, [this](const std::string& text) { mModel->SetValue(text); }});
    }

    Ref<IPropertyModel> mModel;
    Ref<StyledText> mName, mValue;
    Ref<InputField> mInputField;
    Ref<StyledButton> mEditButton;
};

// A row of plain text. If its model can be chosen, the background is active and a tap on it runs
// the model's SaveAction.
class EditorRTSPropertyDesc : public UIItem {
public:
    void Binding(const Ref<IPropertyModel>& model) {
        mModel = model;
        mDescription->SetText(model->Value);
        mBackground->SetActive(model->CanChoose);
    }

private:
    void OnBind(Binder& node) override {
        node("mBg", mBackground, [this] { mModel->SaveAction(mModel); });
        node("mDesc", mDescription);
    }

    Ref<IPropertyModel> mModel;
    Ref<StyledText> mDescription;
    Ref<AdvancedImage> mBackground;
};

// ---- windows ----

class EditorRTSModifyCustomProperty : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model) {
        mTitle->SetText(model->Name);
        EditorPropertyCellFactory::CreatePropertyCells(*this, mRows, model->List);
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mTitle);
        node("CCNode/m_layerContent", mRows);
    }

    Ref<StyledText> mTitle;
    Ref<TableView> mRows;
};

// Whatever is typed is written at once; an element can't be taken away.
class EditorRTSModifyListStringProperty : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model, Callback<> complete) {
        mList = model;
        mOnClosed = std::move(complete);
        mTitle->SetText(model->Name);
        // Replaces the elements' own save actions, so that a change to one of them saves the whole
        // list. Elements added later get the same action in OnAdd.
        for (const Ref<IPropertyModel>& element : model->List) element->SaveAction = SaveElement();
        ShowElements();
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mTitle);
        node("CCNode/m_layerContent", mRows);
        node("CCNode/mAdd", &EditorRTSModifyListStringProperty::OnAdd);
    }

    EditorPropertyModelFactory::SaveAction SaveElement() {
        // The element that changed is ignored; the list is what gets saved.
        return {this, [this](Ptr<IPropertyModel>) { mList->SaveAction(mList); }};
    }

    void ShowElements() { EditorPropertyCellFactory::CreatePropertyCells(*this, mRows, mList->List); }

    void OnAdd() {
        // The name is the index the element will have: with two elements, 0 and 1, the new one is
        // called 2. It starts empty, and adding it doesn't save the list yet; typing in it or
        // closing the window does.
        mList->List.push_back(EditorPropertyModelFactory::CreatePropertyModel_String(std::to_string(mList->List.size()),
                                                                                     "", SaveElement()));
        ShowElements();
    }

    void OnDestroy() override {
        // However the window is closed, this saves the list and refreshes the row behind it. The
        // callback is taken out before it is called, so it can't run twice.
        std::exchange(mOnClosed, nullptr)();
        UIAlertBody::OnDestroy();
    }

    Ref<IPropertyModel> mList;
    Callback<> mOnClosed;
    Ref<StyledText> mTitle;
    Ref<TableView> mRows;
};

class EnumChooseCell : public UIItem {
public:
    Callback<> OnSelect;

    void SetText(const std::string& text) { mChoice->SetText(text); }

private:
    void OnBind(Binder& node) override {
        node("mlblDesc", mChoice);
        node("", [this] { OnSelect(); });
    }
    Ref<StyledText> mChoice;
};

// Offers the values in the model's list, one per row, and closes after a tap.
class EnumChooseView : public UIAlertBody {
public:
    void ShowView(const Ref<IPropertyModel>& model, const Callback<>& complete) {
        mModel = model;
        mOnChosen = complete;
        mTitle->SetText(model->Name);
        ShowRows<EnumChooseCell>(mRows, model->List, [this](EnumChooseCell& cell, const auto& choice) {
            cell.SetText(choice->Value);
            cell.OnSelect = {this, [this, choice] { Choose(choice->Value); }};
        });
    }

private:
    void OnBind(Binder& node) override {
        node("CCNode/Title/txt_Title", mTitle);
        node("CCNode/m_layerContent", mRows);
    }

    void Choose(const std::string& value) {
        // Keeps the window alive until the end of this method, even if the callback drops other
        // references to it.
        const Ref<EnumChooseView> held = this;
        // The value must be in the model before the callback runs, because that callback saves the
        // model and refreshes the row from it.
        mModel->Value = value;
        mOnChosen();
        CloseAlert();
    }

    Ref<IPropertyModel> mModel;
    Callback<> mOnChosen;
    Ref<StyledText> mTitle;
    Ref<TableView> mRows;
};

// Asks for one text and hands it over on confirmation. The text isn't checked here, so the
// receiver must cope with an empty one.
class ModifyPropertyView : public UIAlertBody {
public:
    ModifyPropertyView() { SetAsset("rts/prefab/editor/editorrtsmodifyproperty.assetbundle"); }

    void ShowView(const std::string& description, Callback<std::string> confirmAction) {
        mOnConfirm = std::move(confirmAction);
        mName->SetText(description);
    }

private:
    void OnBind(Binder& node) override {
        node("property/Title/Name", mName);
        node("property/inp", mInput);
        node("property/mBtnConfirm", [this] {
            // As in EnumChooseView, the window must last until CloseAlert, whatever the callback
            // does.
            const Ref<ModifyPropertyView> held = this;
            mOnConfirm(std::string(mInput->GetText()));
            CloseAlert();
        });
    }

    Callback<std::string> mOnConfirm;
    Ref<StyledText> mName;
    Ref<InputField> mInput;
};

}  // namespace

void EditorPropertyCellFactory::CreatePropertyCells(UIContainer& owner, Ptr<TableView> table,
                                                    const RefList<IPropertyModel>& models) {
    // Rows keep the order of the models. Descriptions get their own kind of row; the rest share
    // one, which adapts to the type.
    RowList rows;
    for (const Ref<IPropertyModel>& model : models)
        if (model->Type == EnumEditorProperty::Type_Desc)
            rows.Add<EditorRTSPropertyDesc>(model);
        else
            rows.Add<EditorRTSProperty>(model);
    owner.ShowRows(table, rows);
}

void EditorPropertyDetailFactory::CreatePropertyDetailView(const Ref<IPropertyModel>& model,
                                                           const Callback<>& completeAction) {
    // Captures copies, since the window calls it long after this function has returned. Saving
    // comes first, so that the completion sees the saved state.
    const Callback<> complete = [model, completeAction] {
        model->SaveAction(model);
        completeAction();
    };
    // CanEditor tells the two uses of Type_ListString apart: true means a list to extend, false a
    // choice among its elements. Other types open nothing; a string, for instance, is typed in its
    // row.
    if (model->Type == EnumEditorProperty::Type_Class)
        OpenAlert<EditorRTSModifyCustomProperty>()->ShowView(model);  // each of its rows saves itself
    else if (model->Type == EnumEditorProperty::Type_ListString && model->CanEditor)
        OpenAlert<EditorRTSModifyListStringProperty>()->ShowView(model, complete);
    else if (model->Type == EnumEditorProperty::Type_ListString)
        OpenAlert<EnumChooseView>()->ShowView(model, complete);
}

void EditorRTSModifyProperty::Open(const std::string& description, Callback<std::string> confirmAction) {
    OpenAlert<ModifyPropertyView>()->ShowView(description, std::move(confirmAction));
}
