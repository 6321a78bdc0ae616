/*
 * Sends a practice server thousands of random but well-formed requests and checks after each that
 * the player's state still keeps the rules. A Lua script put on the server supplies the checks,
 * the names of the requests and the ids that exist at the moment. Chance fills any protobuf
 * message through reflection, choosing numbers by the names of its fields. The test joins them:
 * fetch the ids, choose a request, fill it, send it, and ask for faults.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using google::protobuf::FieldDescriptor;

// What must hold whatever is asked: nobody owes anything, and everything lies in one place only.
constexpr char rules[] = R"(
me = roleOf('mira')
function faults()
    local found = {}
    local function check(fine, words) if not fine then found[#found + 1] = words end end
    for id, field in pairs(currencies) do check(math.type(me[field]) == 'integer' and me[field] >= 0, field .. ' is ' .. tostring(me[field])) end
    for id, number in pairs(me.items) do check(math.type(number) == 'integer' and number >= 0, 'item ' .. id .. ': ' .. tostring(number)) end
    for guid, piece in pairs(me.equips) do
        local hero, worn = me.heroes[piece.equip_hero_guid], false
        for _, other in pairs(hero and hero.worn or {}) do worn = worn or other == guid end
        check(piece.equip_hero_guid == 0 or worn, 'piece ' .. guid .. ' says that it is worn')
    end
    for guid, hero in pairs(me.heroes) do
        for _, piece in pairs(hero.worn) do check(me.equips[piece] and me.equips[piece].equip_hero_guid == guid, 'a hero wears a piece of others') end
        check(hero.level <= tables.HeroData.heroStarlist[hero.star_level].lvLimit, 'a hero above his limit')
    end
    for tag, team in pairs(me.teams) do
        for i, guid in ipairs(team.heroes) do check(guid == 0 or me.heroes[guid] or me.leaders[guid] or me.beasts[guid], 'team ' .. tag .. ' has a stranger') end
        check(#team.heroes == 6, 'team ' .. tag .. ' has no six places')
    end
    return table.concat(found, ', ')
end
-- Numbers that mean something, by what the names of fields begin with or contain.
function pools()
    local lines = {}
    local function pool(names, ids) lines[#lines + 1] = names .. ' ' .. table.concat(ids, ' ') end
    local function ids(list) return inOrder(list) end
    local function rows(list, column)
        local all = {}
        for i, row in ipairs(list.rows) do all[i] = row[column or 'id'] end
        return all
    end
    pool('feedequips', ids(me.equips)) pool('equip', ids(me.equips)) pool('beast', ids(me.beasts)) pool('leaderguid', ids(me.leaders)) pool('mail', ids(me.mails))
    pool('combineId', rows(tables.HeroData.heroPiecelist)) pool('combineid', rows(tables.HeroCombineData.HeroCombineList))
    pool('synthesisid', rows(tables.HeroAwakeDatas.heroAwakeMaterialList)) pool('shopitemid', rows(tables.ShopData.goodsList)) pool('missionid', rows(tables.MissionData.MissionList))
    pool('fashionid', rows(tables.HeroFashionData.HeroFashionMainList)) pool('skillid', rows(tables.LeaderMainData.LeaderSkillUnlockList, 'skillid'))
    pool('config_id', rows(tables.LevelData.levelInfoList)) pool('levelid', rows(tables.LevelData.levelInfoList)) pool('chapterid', rows(tables.LevelData.chapterStarList))
    pool('goods_version', { 1 }) pool('hero', ids(me.heroes))
    return table.concat(lines, '\n')
end
function questions()
    local names = {}
    for name in pairs(on) do if name:find('_CG') or name:find('FetchScene') then names[#names + 1] = name end end
    table.sort(names)
    return table.concat(names, ' ')
end
)";

/// A player who asks for anything, with numbers that exist and with others.
class Chance {
public:
    // The seed decides all that this object chooses, given the same pools and the same calls.
    explicit Chance(unsigned seed) : random(seed) {}
    // Seven times in eight it looks for a pool whose name occurs in the field's name and takes one
    // of its ids. Otherwise, or if no such pool has numbers, the number comes from the odd ones.
    // For example, "levelupheroid" contains "hero" and mostly gets the id of a hero.
    int64_t Number(const std::string& field) {
        // Values listed more than once come up more often, so 1 is the likeliest here.
        static constexpr int64_t odd[] = {0, 0, 1, 1, 1, 2, 2, 3, 5, -1, 12, 99, 1 << 30, -(1 << 30), 10101 * 100, 3010, 12000000};
        // The first match wins, so the order of the pools matters: "hero" comes last because it
        // would also catch names meant for a longer entry.
        if (random() % 8)
            for (const auto& [name, numbers] : pools)
                if (field.find(name) != field.npos && !numbers.empty()) return numbers[random() % numbers.size()];
        return odd[random() % std::size(odd)];
    }
    // Walks over all fields that the message's type declares, so a new kind of request needs no
    // code here. Nested messages are filled by the same method, one level deeper.
    void Fill(google::protobuf::Message& message, int depth = 0) {
        const auto& r = *message.GetReflection();
        for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
            const FieldDescriptor* field = message.GetDescriptor()->field(i);
            // About one field in nine stays unset. Below depth 3 nothing is filled, which ends the
            // recursion for types that contain themselves.
            if (random() % 9 == 0 || depth > 3) continue;
            // A repeated field gets 0 to 4 entries, so empty lists occur too.
            int times = field->is_repeated() ? static_cast<int>(random() % 5) : 1;
            while (times-- > 0) {
                bool many = field->is_repeated();
                switch (field->cpp_type()) {
                    case FieldDescriptor::CPPTYPE_INT32: {
                        // Ids come as 64 bits and are cut to 32 here, so a large one may turn into
                        // a number that nobody has.
                        auto value = static_cast<int32_t>(Number(field->name()));
                        many ? r.AddInt32(&message, field, value) : r.SetInt32(&message, field, value);
                        break;
                    }
                    case FieldDescriptor::CPPTYPE_INT64:
                        many ? r.AddInt64(&message, field, Number(field->name())) : r.SetInt64(&message, field, Number(field->name()));
                        break;
                    case FieldDescriptor::CPPTYPE_BOOL:
                        // Reflection has separate calls for repeated fields, and setting one with
                        // SetBool would be an error. Repeated bools, enums and strings therefore
                        // stay empty.
                        if (!many) r.SetBool(&message, field, random() % 2);
                        break;
                    case FieldDescriptor::CPPTYPE_ENUM: {
                        const auto& type = *field->enum_type();
                        // Chooses among the declared values by index, since their numbers may have
                        // gaps.
                        if (!many)
                            r.SetEnum(&message, field, type.value(static_cast<int>(random() % static_cast<size_t>(type.value_count()))));
                        break;
                    }
                    case FieldDescriptor::CPPTYPE_STRING:
                        if (!many) r.SetString(&message, field, random() % 2 ? "MOONLIGHT" : "");
                        break;
                    case FieldDescriptor::CPPTYPE_MESSAGE:
                        // Both calls return a message that the parent owns, so it is filled in
                        // place and nothing has to be freed.
                        Fill(*(many ? r.AddMessage(&message, field) : r.MutableMessage(&message, field)), depth + 1);
                        break;
                    default: break;
                }
            }
        }
    }

    // Open to the test, which also draws the choice of request from it, so that one seed settles
    // both.
    std::mt19937 random;
    // Kept as a list and not a map because Number takes the first name that fits.
    std::vector<std::pair<std::string, std::vector<int64_t>>> pools;
};

// Splits at white space. With a number type it stops at the first word that is no number.
template <class T>
std::vector<T> Words(const std::string& text) {
    std::istringstream in(text);
    return {std::istream_iterator<T>(in), {}};
}

TEST(PracticeGame, NothingThatAClientAsksLeavesTheRules) {
    LogCapture log;
    PracticeServer server;
    server.Run("veteran('mira')");
    BareClient mira(server, "mira");
    // Defines me and the functions that the later calls use. They are globals and must outlast
    // this call.
    server.Run(rules);
    // The script sorts the names, since Lua's pairs promises no order; without that the same seed
    // could choose other requests.
    auto questions = Words<std::string>(server.Run("return questions()"));
    std::erase_if(questions, [](const std::string& name) {
        return name.find("Login") != name.npos || name.find("CreateSummoner") != name.npos || name.find("ReConnect") != name.npos ||
               name.find("ReadMail") != name.npos || name.find("LagTest") != name.npos;
    });
    // Guards against a test that passes because it asks nothing, and against a remainder by zero
    // below.
    ASSERT_GT(questions.size(), 50u);
    // All 40 seeds share one server, so 2400 requests build on each other. A fault under a late
    // seed may need the earlier ones to show itself.
    for (unsigned seed = 1; seed <= 40; ++seed) {
        Chance chance(seed);
        // Fetched once for each seed: ids used up during its 60 requests stay in the pools, so
        // things already gone are asked for as well.
        std::istringstream lines(server.Run("return pools()"));
        // A line such as "hero 11 12" becomes the name "hero" with the numbers 11 and 12. A name
        // without ids gives an empty list, which Number passes over.
        for (std::string line; std::getline(lines, line);)
            chance.pools.emplace_back(line.substr(0, line.find(' ')), Words<int64_t>(line.substr(line.find(' '))));
        for (int i = 0; i < 60; ++i) {
            const std::string& name = questions[chance.random() % questions.size()];
            MessagePtr message = NewMessage(*MessageType(name));
            chance.Fill(*message);
            mira.Send(*message);
            mira.Settle();
            // Checked after every request, so the message printed is the one after which the fault
            // first appeared.
            std::string faults = server.Run("return faults()");
            // A line in the log counts as a failure too, even if the state is in order. Only the
            // first one is printed.
            ASSERT_TRUE(faults.empty() && log.lines.empty()) << "seed " << seed << ": " << message->ShortDebugString() << "\n"
                                                             << name << ": " << faults << (log.lines.empty() ? "" : log.lines[0]);
        }
    }
}

}  // namespace
}  // namespace Orvane
