/*
 * Runs windows against the English texts of the content folder and the pictures of the local
 * collections, with no download. SetUp fills both sources once the base fixture stands. A test
 * then opens its views and calls Show, which takes the picture, measures the texts and closes
 * everything, so that the next window starts on an empty screen.
 */
#pragma once
// The fixture of tests that open windows with real texts, check that what they say fits, and save their pictures.

#include "app/localization/LocalizationService.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/io/Files.h"
#include "engine/text/Parse.h"
#include "engine/ui/text/Text.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/core/UITest.h"

// The pictures that lie in the client's collections.
struct LocalPictures : Counted, IUIHotImageBiz {
    bool IsCached(const std::string&) override { return false; }
    bool NeedDownload(const std::string&) override { return false; }
    bool IsInLocal(const std::string& id) override { return SpritePathHelperGame::IsInLoacal(id); }
    Ref<Sprite> LoadFromLocal(const std::string& id) override { return SpriteCollectionManager::GetSprite(id); }
    Disposable AsynLoad(const std::string&, const Callback<Ptr<Sprite>>&) override { return {}; }
    Disposable CreateDownloadingIndicator(Ptr<Node>) override { return {}; }
};

class GalleryTest : public UITest {
protected:
    void SetUp() override {
        UITest::SetUp();
        ControlBizRegister::RegisterBiz(Ref<IUIHotImageBiz>(Make<LocalPictures>()));
        for (const Files::Found& file : Files::FilesIn(SourcePath("content/texts/en"), true)) {
            const std::string texts = Files::Read(file.path).value();
            // The key ends at the first blank, and the rest is the text: "ok_button Yes, please"
            // sets ok_button to "Yes, please". A line without a blank is skipped.
            for (std::string_view line : Split(texts, '\n'))
                if (size_t end = line.find(' '); end != line.npos)
                    LocalizationService::Instance().SetText(std::string(line.substr(0, end)),
                                                            std::string(line.substr(end + 1)));
        }
    }

    void Show(const std::string& name) {
        Frames(3);
        Picture(name);
        for (const Ref<Text>& text : Agent::windows()->GetAllBelow<Text>()) {
            Ptr<Node> node = text->GetNode();
            // One unit of tolerance for rounding: in a node 40 high, a text of 41 passes and one
            // of 42 fails. A failure doesn't end the loop, so one run names all the texts that are
            // cut.
            EXPECT_LE(text->PreferredHeight(), node->Size().y + 1) << name << ": " << node->Path() << " is cut";
        }
        UIManager::CloseAllView();
        Run(6);  // toasts go, too
    }
};
