#pragma once

#include "engine/app/screen.hpp"
#include "view/atmosphere/post_process.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/effects/crater_fires.hpp"
#include "view/effects/fields_view.hpp"
#include "view/effects/loot_flight.hpp"
#include "view/effects/motes.hpp"
#include "view/effects/stage_effects.hpp"
#include "view/effects/terrain_art.hpp"
#include "view/effects/thundercrest_cast.hpp"
#include "view/effects/toppling.hpp"
#include "view/signs/arch_signs.hpp"
#include "view/signs/ascension_crest.hpp"
#include "view/signs/cast_signatures.hpp"
#include "view/signs/damage_numbers.hpp"
#include "view/signs/hurt_edge.hpp"
#include "view/signs/warnings_view.hpp"
#include "view/world/pieces_view.hpp"

namespace qf {

// Everything visible of a running stage and the world around it, from looks and happenings alone. So the same
// class also shows a guest's stage of puppets, and a dungeon.
class StageView {
public:
    StageView(Stage& stage, World& world, Jobs& jobs, BodyId watched);

    void frame(const FrameTime& time);
    void draw(Canvas& canvas, const Camera& camera, double day_s);
    const StageEffects& fx() const { return fx_; }
    const LocalSky& sky() { return world_.ambient().sky(); }  // over the hunter

    bool has_open_panel = false;  // an open panel hides a part of the screen
    Rect banner_area;             // large letters on the canvas: names in the world are hidden below them
    bool lairs_open = true;       // to those who hunt here
    bool filmed = false;          // without what only a player needs: bars, numbers and marks

private:
    void set_quality(EffectsQuality quality);
    void keep_in_sight(const Body& hunter);
    void update_hidden(float seconds);
    void draw_ghosts(Canvas& canvas) const;
    void draw_figures(Canvas& canvas, const Camera& camera, const Body* hunter);
    void draw_glints(Canvas& canvas) const;
    void drift_motes(float seconds);
    void update_sky(float seconds, Vec2 from);

    Stage& stage_;
    World& ground_;
    BodyId watched_;
    EffectsQuality quality_;
    float share_ = 0;  // of the current step
    float until_sky_s_ = 0;
    // Hunters who were behind a house or a tree in the last frame, and those behind something low.
    std::vector<BodyId> behind_, fenced_;

    Jobs& jobs_;
    WorldView world_;
    DistanceFieldBaker obstacles_;  // to the light of lamps
    StageEffects fx_{stage_};
    BodiesView bodies_{stage_, world_.scenery().program(), &fx_.swings()};
    PiecesView pieces_{world_};
    ArchSigns arches_{ground_};
    WarningsView warnings_;
    FieldsView fields_{stage_};
    TerrainArt terrain_{stage_, world_};
    CraterFires crater_fires_{stage_, world_};
    ThundercrestCast storms_{stage_};
    Toppling toppling_{stage_, ground_, world_.scenery()};
    LootFlight loot_{stage_};
    DamageNumbers numbers_{stage_, watched_};
    AscensionCrest crest_{stage_};
    CastSignatures signatures_{stage_};
    HurtEdge hurt_{stage_, watched_};
    Motes motes_;
    Rect seen_;  // in the last frame
    PostProcess post_;
    std::array<Connection, 2> footfalls_;
};

}
