/*
 * Checks how the server list is split and ordered for a player, and which names are accepted or
 * made up for a new character. Both work on data built in the test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "account/create_window.h"
#include "account/server_list.h"
#include "data/table_binding.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

TEST(ServerList, SplitsAndSorts) {
    LoginInfo login;
    // 99 isn't among the servers and is dropped, while the repeated 7 stays.
    login.last_Serverids = {7, 3, 7, 99};
    std::vector<ServerInfo> all;
    for (int id : {1, 3, 5, 7, 9}) {
        ServerInfo server;
        server.id = id;
        server.isnew = id == 5;
        server.isrecommend = id == 3;
        // Server 9 needs an access level of 3, so it is missing until the login has it. The new
        // server comes first, then the recommended one.
        server.displaylevel = id == 9 ? 3 : 0;
        all.push_back(server);
    }
    auto ids = [](const std::vector<ServerInfo>& servers) {
        std::vector<int64_t> ids;
        for (const auto& server : servers) ids.push_back(server.id);
        return ids;
    };
    ServerListDataAgs list(all, login);
    EXPECT_THAT(ids(list.recents), ElementsAre(7, 3, 7));
    EXPECT_THAT(ids(list.recommends), ElementsAre(3));
    EXPECT_THAT(ids(list.servers), ElementsAre(5, 3, 1, 7));
    EXPECT_EQ(list.Default()->id, 7);
    login.accessLevel = 3;
    EXPECT_EQ(ServerListDataAgs(all, login).servers.size(), 5u);
    EXPECT_EQ(ServerListDataAgs({}, login).Default(), nullptr);
}

TEST(CreateWindow, NamesAreLegalOrNot) {
    for (const char* good : {"Mi", "Mira", "M1ra", "米拉", "미라", "ABCDEFGHIJKLMN"}) EXPECT_TRUE(CreateWindow::IsLegalName(good)) << good;
    // Two and fourteen characters are the limits, counted as characters and not as bytes.
    for (const char* bad : {"", "M", "1Mira", "Mi ra", "Mira!", "ABCDEFGHIJKLMNO", "Мира", "\xff\xfe"})
        EXPECT_FALSE(CreateWindow::IsLegalName(bad)) << bad;
    RandomNameDataSet names;
    EXPECT_EQ(CreateWindow::RandomName(names), "");
    // Without a last name there is nothing to combine, so the result is empty.
    names.Read(R"({"RandomNameList": [{"id": 1, "firstname": "Mira"}]})", "x");
    EXPECT_EQ(CreateWindow::RandomName(names), "");
    RandomNameDataSet whole;
    whole.Read(R"({"RandomNameList": [{"id": 1, "firstname": "Mira", "lastname": "Lake"}]})", "x");
    EXPECT_EQ(CreateWindow::RandomName(whole), "MiraLake");
}

}  // namespace
}  // namespace Orvane
