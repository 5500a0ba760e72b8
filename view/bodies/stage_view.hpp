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

// All that can be seen of a running stage and the world around it, from looks and happenings alone: a guest's
// stage of puppets is shown by the same class, and so is a dungeon.
class StageView {
public:
    StageView(Stage& stage, World& world, Jobs& jobs, BodyId watched);

    void frame(const FrameTime& time);
    void draw(Canvas& canvas, const Camera& camera, double day_s);
    const StageEffects& fx() const { return fx_; }
    const LocalSky& sky() { return world_.ambient().sky(); }  // over the hunter

    bool has_open_panel = false;  // one that is open hides a part of the screen
    Rect banner_area;             // large letters on the canvas: names in the world wait below them
    bool lairs_open = true;       // to those who hunt here
    bool filmed = false;          // without what only a player needs: bars, numbers and marks

private:
    void set_quality(EffectsQuality quality);
    void keep_in_sight(const Body& hunter);
    void update_hidden(const Body& hunter, float seconds);
    void draw_ghosts(Canvas& canvas) const;
    void draw_figures(Canvas& canvas, const Camera& camera, const Body* hunter);
    void draw_glints(Canvas& canvas) const;
    void drift_motes(float seconds);
    void update_sky(float seconds, Vec2 from);

    Stage& stage_;
    World& ground_;
    BodyId watched_;
    EffectsQuality quality_;
    float share_ = 0;  // of the step gone by
    float until_sky_s_ = 0;
    own_hunter::Hidden hidden_;  // the hunter, among others
    bool behind_ = false;        // something that stands there, in the last picture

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
    DamageNumbers numbers_{stage_};
    AscensionCrest crest_{stage_};
    CastSignatures signatures_{stage_};
    HurtEdge hurt_{stage_, watched_};
    Motes motes_;
    Rect seen_;  // in the last picture
    PostProcess post_;
    std::array<Connection, 2> footfalls_;
};

}
