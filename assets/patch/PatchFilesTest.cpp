/*
 * Checks that versions and file lists survive a round trip, and what the readers tolerate or
 * refuse. The version calls return an error text or none, so EXPECT_FALSE means success there.
 */
#include "assets/patch/PatchFiles.h"

#include <gtest/gtest.h>

#include "engine/io/Files.h"

namespace {

TEST(PatchFilesTest, VersionsComeBackAsWritten) {
    VersionConfig config{12, -3, "http://a", "http://b", "", "false"}, read;
    std::string path = Files::DataFolder() + "/versionconfig.json";
    EXPECT_FALSE(config.Write(path));
    EXPECT_FALSE(read.Read(path));
    EXPECT_EQ(read.m_AppVersion, 12);
    EXPECT_EQ(read.m_ResVersion, -3);
    EXPECT_EQ(read.m_PatchUrl, "http://b");
    EXPECT_EQ(read.m_IsFirstConfigFile, "false");
    EXPECT_TRUE(read.Read(path + ".missing"));
}

TEST(PatchFilesTest, VersionsAreReadLineByLine) {
    VersionConfig config;
    // Covers a byte order mark, Windows line ends, spaces around values, an unknown key and a
    // surplus value. The resversion follows the empty line and therefore stays 0.
    EXPECT_FALSE(
        config.ReadText("\xEF\xBB\xBF"
                        "appversion, 12 \r\nother,1\r\npatch_url, a,b\r\n\r\nresversion,9"));
    EXPECT_EQ(config.m_AppVersion, 12);
    EXPECT_EQ(config.m_PatchUrl, "a");
    EXPECT_EQ(config.m_ResVersion, 0);
    EXPECT_EQ(config.ReadText("appversion,12a"), "AppVersion can't be read");
    // The failed read has reset the 12 from before.
    EXPECT_EQ(config.m_AppVersion, 0);
    EXPECT_ANY_THROW(config.ReadText("appversion"));
}

TEST(PatchFilesTest, FileListsStayBelowTheirRoot) {
    FileListInfo list;
    list.ReadFileList("a\\b,x, 5\nc,y,6\nc,z,7\n");
    EXPECT_EQ(list.GetFileList()["c"].m_FileMd5, "y");
    EXPECT_EQ(list.WriteFileList(), "a/b,x,5\nc,y,6\n");
    // The backslash names are refused only because they are converted before the check.
    for (const char* bad :
         {"../a,x,1", "a/../../b,x,1", "..\\a,x,1", "/etc/a,x,1", "c:\\a,x,1", ",x,1", "a,x", "a,x,y"})
        EXPECT_ANY_THROW(list.ReadFileList(bad)) << bad;
}

}  // namespace
