/*
 * Sets up the hero screens for tests and benchmarks, with a roster and a bag whose contents follow
 * from their index alone, so tests can name heroes and pieces by guid. Server data and resources
 * are shared by the whole process, so the destructor clears them for the next world.
 */
#pragma once

#include "assets/resource_loader.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "hero/hero_windows.h"
#include "media/media_clips.h"
#include "platform/common_clips.h"
#include "platform/scene.h"
#include "protocol/shared.pb.h"
#include "support/ui_world.h"
#include "widgets/units.h"
#include "widgets/widgets.h"

namespace Orvane {

// A base of its own, listed before UIWorld: bases are built in that order and destroyed in
// reverse, so the scene outlives the UI.
struct WithScene {
    Scene scene;
};

/// The hero's screens with a roster and a bag, but without a server.
struct HeroWorld : WithScene, UIWorld {
    explicit HeroWorld(int heroes = 30, int pieces = 40, int width = 1280, int height = 720) : UIWorld({}, width, height) {
        RegisterSceneKinds();
        RegisterMediaKinds();
        RegisterWidgets(*ui);
        RegisterHeroWindows(*ui);
        // The eight kinds repeat: hero 7 is a 4020 with guid 1007, 2 stars and level 8.
        constexpr std::array who{6020, 5010, 3010, 4010, 7010, 5020, 6011, 4020};
        for (int i = 0; i < heroes; ++i)
            ServerData<ServerHeroData>().Update(Hero(who[static_cast<size_t>(i) % who.size()], 1000 + i, 1 + i % 6, 1 + i % 9));
        for (int i = 0; i < pieces; ++i)
            ServerData<ServerBagData>().UpdateEquip(Piece(50001133 + 100 * (i % 6) + i % 2, 100000 + i, i % 9));
    }
    ~HeroWorld() {
        // Windows go first, while the data and resources they show still exist.
        ui->ClearAllUI();
        player.Wait(0.1f);  // figures and effects go with the end of the frame
        ui = nullptr;
        ServerDataPool::Clear();
        ResourceLoader::ClearAll();
    }
};

}  // namespace Orvane
