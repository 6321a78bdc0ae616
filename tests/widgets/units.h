/*
 * Builds filled-in protocol records for heroes, equipment, god beasts and leaders, so that tests
 * and benchmarks need to give little more than an id and a guid. Hero, Beast and Leader share one
 * set of attributes, while Piece derives its stars, quality and attributes from the digits of its
 * id. The records are plain values, and callers may add to them before handing them on.
 */
#pragma once

#include "data/equip/server_equip_data.h"
#include "data/hero/units.h"
#include "protocol/shared.pb.h"

namespace Orvane {

// Records as the server sends them, for widgets to show.

inline GameMessage::HeroAttr SomeAttributes() {
    GameMessage::HeroAttr attr;
    int value = 100;
    for (auto* score : {attr.mutable_maxhp(), attr.mutable_attack(), attr.mutable_defence(), attr.mutable_speed()}) {
        // The base rises by 35 before each use, giving 135, 170, 205 and 240, so two swapped
        // attributes show.
        score->set_baseval(value += 35);
        score->set_equipval(20);
    }
    attr.mutable_crirate()->set_baseval(12.5f);
    attr.mutable_cridamage()->set_baseval(150);
    attr.mutable_exceptionrate()->set_baseval(10);
    attr.mutable_exceptionresist()->set_baseval(15);
    return attr;
}

inline GameMessage::equipInfo Piece(int id, int64_t guid, int level = 0, int64_t wearer = 0) {
    GameMessage::equipInfo piece;
    piece.set_id(id);
    piece.set_guid(guid);
    piece.set_level(level);
    // The tens digit is the stars and the last digit the quality: 50000254 has 5 stars and quality
    // 4.
    piece.set_star(id / 10 % 10);
    piece.set_quality(id % 10);
    piece.set_equip_hero_guid(wearer);
    auto fill = [](GameMessage::equipAttr* attr, int id, int type, int kind, int value) {
        attr->set_id(id);
        attr->set_propertytype(type);
        attr->set_addtype(kind);
        attr->set_value(value);
    };
    fill(piece.mutable_main_attr(), 1, 1, 2, 120);
    if (id % 10 > 2) fill(piece.mutable_affix_attr(), 2, 2, 1, 4);
    // Adds as many attributes as the quality: quality 3 gives ids 2, 3 and 4 with values 6, 9 and
    // 12.
    for (int attr = 2; attr <= id % 10 + 1; ++attr) fill(piece.add_sub_attr(), attr, attr, attr > 4 ? 1 : 2, attr * 3);
    return piece;
}

inline GameMessage::HeroInfo Hero(int id, int64_t guid, int star = 3, int level = 10) {
    GameMessage::HeroInfo hero;
    hero.set_config_id(id);
    hero.set_guid(guid);
    hero.set_star_level(star);
    hero.set_level(level);
    *hero.mutable_attr() = SomeAttributes();
    for (int i = 0; i < 4; ++i) hero.add_skill_levels(i + 1);
    return hero;
}

inline GameMessage::GodBeastInfo Beast(int id, int64_t guid) {
    GameMessage::GodBeastInfo beast;
    beast.set_config_id(id);
    beast.set_guid(guid);
    beast.set_level(5);
    beast.set_select_core(1);
    beast.add_core_levels(3);
    *beast.mutable_attr() = SomeAttributes();
    return beast;
}

inline GameMessage::LeaderInfo Leader(int id, int64_t guid) {
    GameMessage::LeaderInfo leader;
    leader.set_config_id(id);
    leader.set_guid(guid);
    leader.set_level(12);
    *leader.mutable_attr() = SomeAttributes();
    return leader;
}

}  // namespace Orvane
