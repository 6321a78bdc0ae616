/*
 * Fills the console with the developers' commands. Those in serverCommands become one text of
 * keyword and numbers, sent to the server by PostGMEvent; AddAtk, DecAtk and End go to the battle
 * through static hooks; AllGuide sends a message for each guide. Macros are rows of other
 * commands, which they look up in the console when they run. A new server command needs only a row
 * in the table, whose parameters set both what the console accepts and the order in which the
 * numbers are sent.
 */
#include "devtools/gm_commands.h"

#include "data/story/guide_table.h"
#include "devtools/console.h"
#include "engine/game_engine.h"
#include "protocol/account.pb.h"

namespace Orvane {
namespace {

using Numbers = Console::Numbers;

/// A command that the server carries out: its name here, its keyword there, what it takes, and what it's for.
struct ServerCommand {
    // The name is what developers type and macros look up; the keyword is what begins the text for
    // the server. Changing one doesn't change the other.
    const char *name, *keyword;
    std::vector<Console::Parameter> parameters;
    const char* help = "";
};

// clang-format off
const ServerCommand serverCommands[] = {
    {"AddMaterial", "addmaterial", {{"ItemID"}, {"number"}}, "获得材料(AddMaterial:ID:数量)"},
    {"AddItem", "additem", {{"ItemID"}, {"number"}}, "获得物品(AddItem:ID:数量)"},
    {"AddStamina", "addstamina", {{"number"}}},
    {"AddGold", "addgold", {{"number"}}, "获得铜币(AddGold:数量)"},
    {"AddEquip", "addequip", {{"EquipID"}, {"number"}}, "获得装备(AddEquip:ID:数量)"},
    {"AddExp", "addexp", {{"number"}}, "获得经验(AddExp:数量)"},
    {"AddHero", "addhero", {{"configId"}, {"num"}}},
    {"MyHero", "myhero", {{"configId"}, {"level"}, {"exp"}, {"star"}, {"index"}, {"skilllvl"}}, "定制英雄(MyHero:英雄configId, level, exp, star, 技能index， -1为所有技能，skilllvl技能等级， -1为全部最高等级)"},
    {"ModifyAllHero", "modifyallhero", {{"level"}, {"exp"}, {"star"}, {"index"}, {"skilllvl"}}, "修改所有英雄(ModifyAllHero:level, exp, star, 技能index， -1为所有技能，skilllvl技能等级， -1为全部最高等级)"},
    {"ModifityLeaderMoney1", "modifityleadermoney1", {{"money"}}, "修改主角币1(ModifityLeaderMoney1:money 正数增加 负数减少)"},
    {"Refresh", "refresh", {}, "刷新角色属性和英雄背包(Refresh)"},
    {"GodBeastLevelUp", "godbeastlevelup", {}, "灵兽升级(GodBeastLevelUp 核心和部件)"},
    {"LeaderLevelUp", "leaderlevelup", {}, "主角升级(LeaderLevelUp 天赋和法宝)"},
    {"PassInfiniteTower", "passinfinitetower", {{"difficulty"}, {"stage"}}, "通关挑战塔(PassInfiniteTower: 难度 1简单 2困难 关卡)"},
    {"PassAnabasisinstance", "passanabasisinstance", {{"islandid"}}, "通关远征岛(PassAnabasisinstance: 岛id)"},
    {"RobotInit", "robotinit", {}, "机器人使用(RobotInit)"},
    {"MyAllHero", "myallhero", {{"paramA"}, {"skillIndex"}, {"skillLvl"}}, "所有满级英雄(myallhero：是否觉醒，0 非觉醒 1 觉醒， 技能index， -1为所有技能，技能等级， -1为全部最高等级)"},
    {"ClearAllHero", "clearallhero", {}, "清空所有英雄(clearallhero)"},
    {"PassSecretArea", "passsecretarea", {}, "通关所有秘境(passsecretarea)"},
    {"ClearBuff", "clearbuff", {}, "清除所有buff(clearbuff)"},
    {"Test", "test", {{"paramA"}, {"paramB"}}, "Varo(Test)"},
    {"OptEquip", "optequip", {{"opt"}, {"equipguid", true}, {"heroguid", true}}, "操作装备(OptEquip:opt操作, equipguid, heroguid)"},
    {"AddMail", "addmail", {{"mailId"}}, "发送邮件(AddMail: mailId)"},
    {"AddHalidom", "addhalidom", {{"halidomid"}}, "增加圣物(AddHalidom: halidomid)"},
    {"SysMail", "sysmail", {{"mailId"}}, "发送全员邮件(SysMail: mailId)"},
    {"PassLevel", "passlevel", {{"levelId"}}, "通关指定关卡(PassLevel: levelId)"},
    {"SuperPassLevel", "superpasslevel", {{"levelId"}, {"type"}}, "通关指定关卡及所有前置关卡(SuperPassLevel: levelId， type 1 普通 2 挑战 3 觉醒)"},
    {"SuperAllPassLevel", "superallpasslevel", {{"type"}}, "通关所有关卡(SuperAllPassLevel: type 1 普通 2 挑战 3 觉醒)"},
    {"SetMissionState", "setmissionstate", {{"missionId"}, {"state"}}, "设置任务状态(SetMissionState: 任务Id, 状态（0 等待上架 1 下架 2 上架 3 已完成）)"},
    {"SetMissionParam", "setmissionparam", {{"missionId"}, {"param"}}, "设置任务参数(SetMissionParam: 任务Id, 参数)"},
    {"SetTypeMission", "settypemission", {{"missionType"}, {"state"}}, "按照任务类型设置状态(SetTypeMission: 任务类型（1日常 2成长 3引导）, 状态（0 等待上架 1 下架 2 上架 3 已完成）)"},
    {"SetCheckPoint", "setcheckpoint", {{"point"}}, "跳转剧情(SetCheckPoint: id)"},
    {"GetActivity", "getactivity", {{"activityid"}, {"havesets"}}, "获取活动(GetActivity :ID:是否带sets)"},
    {"ResetActivity", "resetactivity", {{"activityid"}}},
    {"AddMonthCard", "addmonthcard", {{"goodsid"}}, "增加月卡(AddMonthCard: goodsid)"},
    {"Gacha", "gacha", {{"gachaid"}, {"opt"}, {"num"}}, "批量抽卡(Gacha: gachaid卡池id opt操作 单抽1 连抽2 num 数量)"},
    {"AddRecharge", "addrecharge", {{"goodsid"}}, "模拟充值(AddRecharge: goodsid 充值id)"},
    {"ClearEquip", "clearequip", {}, "清空背包内装备(clearequip)"},
    {"SetPVCScore", "setpvcscore", {{"score"}}, "设置PVC积分(SetPVCScore: score 自动设置段位)"},
};
// clang-format on

void CompleteAllGuides() {
    // Goes through the whole table without asking which guides are already done. Ids of zero or
    // less are passed over, and each of the others gets a message of its own.
    for (const GuideData& guide : Tables::Get<GuideDataSet>().guideList) {
        if (guide.id <= 0) continue;
        GameMessage::GameMessage_CGNewbie done;
        done.set_id(guide.id);
        GameEngine::Send(done);
    }
}

// Does nothing while no battle has set the hook. The cast loses nothing for a typed line, since
// the parameter isn't marked isLong and the console has refused what doesn't fit an int.
void Order(const char* command, int64_t number) {
    if (GMCommands::orderBattle) GMCommands::orderBattle(command, static_cast<int>(number));
}

/// One command again and again.
struct Row {
    const char* command;
    // In the order of the command's parameters, and as many as it has.
    std::vector<int64_t> numbers;
    // How often the command is run with the same numbers. Rows that leave it out run once.
    int times = 1;
};

}  // namespace

void GMCommands::PostGMEvent(const std::string& command) {
    GameMessage::GameMessage_CGgmCmd request;
    request.set_cmd(command);
    GameEngine::Send(request);
}

GMCommands::GMCommands(Console& console) : console(console) {
    // The closure keeps only the keyword's pointer, which stays good because it points to a string
    // literal.
    for (const ServerCommand& command : serverCommands)
        console.Add({command.name, command.parameters, command.help, [keyword = command.keyword](Numbers numbers) {
                         std::string text = keyword;
                         // Each number follows a colon: "AddItem 1001 5" is sent as
                         // "additem:1001:5", and a command without parameters as its bare keyword.
                         for (int64_t number : numbers) text += ":" + std::to_string(number);
                         PostGMEvent(text);
                     }});
    console.Add({"End", {}, "结束战斗", [](Numbers) {
                     // The hook is read when the command runs, so it may be set or emptied after
                     // the commands are registered. Without one, End does nothing.
                     if (endBattle) endBattle();
                 }});
    // Taking the first number needs no test for a typed line, because the console runs the command
    // only with exactly one.
    console.Add({"AddAtk", {{"num"}}, "【战斗内】增加己方攻击力(addatk: num)", [](Numbers numbers) { Order("AddAtk", numbers[0]); }});
    console.Add({"DecAtk", {{"num"}}, "", [](Numbers numbers) { Order("DecAtk", numbers[0]); }});
    console.Add({"AllGuide", {}, "完成所有引导", [](Numbers) { CompleteAllGuides(); }});
    AddMacros();
}

/// Each is a row of other commands, sent at once.
void GMCommands::AddMacros() {
    // The closures keep this, so the object has to stay at its address for as long as the console
    // can run its macros.
    auto add = [this](const char* name, const char* help, std::vector<Row> rows) {
        console.Add({name, {}, help, [this, rows = std::move(rows)](Numbers) {
                         // Rows run from top to bottom, straight through the command's own
                         // function. That passes by the checks in Console::Run, so nothing here
                         // compares a row's numbers with the parameters. The name has to be one
                         // that is registered, as the result of Find is used at once. Looking it
                         // up only now lets a macro name another whatever the order they were
                         // added in, but one that led back to itself would never end.
                         for (const Row& row : rows)
                             for (int i = 0; i < row.times; ++i) console.Find(row.command)->run(row.numbers);
                     }});
    };
    // A third value is the row's times: {60010903, 1} with 15 sends fifteen separate orders for
    // one item, not one order for fifteen.
    std::vector<Row> god{{"SuperPassLevel", {507, 1}},
                         {"AddItem", {60010903, 1}, 15},
                         {"AddItem", {50764009, 1}, 15},
                         {"AddGold", {1000000}},
                         {"AddExp", {111}},
                         {"AddItem", {46001001, 999}},
                         {"AddItem", {46001002, 999}},
                         {"AddItem", {46001003, 999}}};
    // Both ends of a range are included, in steps of ten: 6011 to 6091 gives 9 heroes, and the
    // others give 13, 6 and 10, so 38 rows are added. The first number of a range fixes the last
    // digit of all its ids.
    for (auto [first, last] : {std::pair{6011, 6091}, {5011, 5131}, {4011, 4061}, {3010, 3100}})
        for (int hero = first; hero <= last; hero += 10) god.push_back({"MyHero", {hero, 40, 0, 6, 0, 1}});
    add("InitGod", "成为GOD", std::move(god));

    std::vector<Row> secret{{"SuperPassLevel", {404, 1}}, {"PassLevel", {111}}, {"SetCheckPoint", {118}}};
    // Five items at 15 times each make 75 orders, which go out after the three for levels and the
    // checkpoint.
    for (int item : {60000301, 60000302, 60000303, 60000304, 60000306}) secret.push_back({"AddItem", {item, 1}, 15});
    // An initializer_list gives only const elements, so the loop takes each row by value; that
    // copy is what can be moved into the list.
    for (Row row : std::initializer_list<Row>{{"AddItem", {60007300, 1}, 10},
                                              {"AddGold", {9999999}},
                                              {"AddExp", {5000}},
                                              {"AddItem", {46001001, 999999}},
                                              {"AddItem", {46001002, 999999}},
                                              {"AddItem", {46001003, 999999}},
                                              {"AddItem", {30000005, 10}},
                                              {"MyHero", {4010, 15, 1, 2, 1, 1}},
                                              {"MyHero", {4020, 15, 1, 2, 1, 1}},
                                              {"MyHero", {3010, 15, 1, 2, 1, 1}},
                                              {"MyHero", {5010, 15, 1, 3, 1, 1}}})
        secret.push_back(std::move(row));
    add("GoSecrect", "快速秘境", std::move(secret));

    // Rows aren't limited to server commands: AllGuide is one of the console's own, and its empty
    // list matches its lack of parameters. It comes last, so the guide messages are sent after the
    // orders for levels and the checkpoint.
    add("SkipTheNoviceBattle", "跳过新手战斗(SkipTheNoviceBattle)",
        {{"SuperPassLevel", {104, 1}}, {"SuperPassLevel", {117, 1}}, {"SetCheckPoint", {1190}}, {"AllGuide", {}}});
    // The first row is itself a macro. All its rows are sent before the gold and the items below,
    // and a change to SkipTheNoviceBattle changes this command too.
    add("Varo", "Varo(for Varo)",
        {{"SkipTheNoviceBattle", {}},
         {"AddGold", {9999999}},
         {"AddItem", {13000000, 9999999}},
         {"AddItem", {14000000, 9999999}},
         {"AddItem", {15000000, 9999999}},
         {"AddItem", {13000000, 9999999}},
         {"AddItem", {30000004, 999}},
         {"AddExp", {900000}}});
}

}  // namespace Orvane
