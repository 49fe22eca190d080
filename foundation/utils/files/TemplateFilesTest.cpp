/*
 * Checks one template file from reading to writing: its regions are found, replaced and added in
 * memory, and only then written back. The steps share one folder and build on each other, so their
 * order counts.
 */
#include <gtest/gtest.h>

#include "engine/io/Files.h"
#include "foundation/utils/files/TemplateFileContent.h"

namespace {

TEST(TemplateFiles, RegionsAreReadReplacedAddedAndWritten) {
    const std::string path = Files::DataFolder() + "/template/code.txt";
    Files::Write(path, "one\n\n// #region no\n  #region fields\nold\n  #endregion\n#if X\ntwo\n");
    TemplateFileContent file;
    file.ReadFile(path, true);
    EXPECT_EQ(file.Content.size(), 3u);
    EXPECT_TRUE(!file.GetRegion("field") && file.ContainedOriginally("field"));
    file.ReplaceRegion("fields", "new\r\n");
    file.AddRegion("", "more", "x\r\n");
    file.WriteFile(path, false);
    // With false the existing file stays as it was, so the old text is still found.
    EXPECT_NE(Files::Read(path)->find("old"), std::string::npos);
    file.WriteFile(path, true);
    // The blank line and the #if line are gone, and line ends have become \r\n.
    EXPECT_EQ(*Files::Read(path),
              "one\r\n// #region no\r\n  #region fields\r\nnew\r\n  #endregion\r\n\r\n"
              "#region more\r\nx\r\n#endregion\r\n\r\ntwo\r\n");

    Files::Write(Files::DataFolder() + "/template/deep/b.txt", "");
    FileDelete::DeleteFilesFromDirectory(Files::DataFolder() + "/template", ".txt", {}, {});
    FileDelete::DeleteFilesFromDirectory(Files::DataFolder() + "/template", ".txt", {}, {"b"});
    // Counted after both deletions, so it checks their joint result.
    EXPECT_EQ(Files::FilesIn(Files::DataFolder() + "/template", true).size(), 1u);
}

}  // namespace
