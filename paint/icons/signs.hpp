#pragma once

#include "paint/toolbox/ramps.hpp"
#include "paint/toolbox/relief.hpp"

// The signs that icons are put together from: a blade, a flame, an eye. Each fills the space of a relief and
// takes the material it is made of. Long things point to the upper right.
//
//     lit(rain(arrow(ivory), 3), flame)              three arrows fall, in the glow of fire
//     slash(blood) + at(drop(blood), {20, 21}, 0.5)  a cut, and a drop beside it
namespace qf::paint::ramps {

constexpr Ramp blood{0x2c0c30, 0x641436, 0xa8243c, 0xe04848, 0xff8a70, 0xffd8b8};
constexpr Ramp chalk{0x585c70, 0x80869a, 0xa6aebc, 0xcdd4da, 0xeef2f0, 0xffffff};

}

namespace qf::paint::icons {

// --- putting signs together ---
Relief at(const Relief& sign, Vec2 center, float size = 1, float degrees = 0);
Relief operator+(Relief below, const Relief& above);
Relief turned(const Relief& sign, float degrees);
Relief mirrored(const Relief& sign);
Relief pair(const Relief& sign);                           // crossed
Relief fan(const Relief& sign, int count, float degrees);  // spread from the lower left
Relief rain(const Relief& sign, int count);                // side by side, falling to the lower left
Relief circle(const Relief& sign, int count, float size);  // around the middle
Relief with(const Relief& main, const Relief& small);      // a small one in the lower right corner
Relief lit(Relief sign, const Ramp& light);                // in a soft glow: what is cast

// --- weapons and tools ---
Relief sword(const Ramp& metal);
Relief knife(const Ramp& metal);
Relief cleaver(const Ramp& metal);
Relief axe(const Ramp& metal);
Relief hammer(const Ramp& metal);
Relief scythe(const Ramp& metal);
Relief spear(const Ramp& metal);
Relief hook(const Ramp& metal);
Relief staff(const Ramp& light);
Relief bow(const Ramp& wood);
Relief arrow(const Ramp& feathers);
Relief quiver(const Ramp& leather);
Relief whip(const Ramp& cord);
Relief needle(const Ramp& thread);
Relief quill(const Ramp& feather);
Relief scissors(const Ramp& metal);
Relief trap(const Ramp& metal);
Relief caltrop(const Ramp& metal);
Relief anvil(const Ramp& metal);
Relief bellows(const Ramp& leather);
Relief whetstone(const Ramp& stone);
Relief spyglass(const Ramp& metal);
Relief shuttle(const Ramp& thread);
Relief chain(const Ramp& metal);

// --- worn things ---
Relief helm(const Ramp& metal);
Relief cuirass(const Ramp& metal);
Relief coat(const Ramp& cloth);
Relief boots(const Ramp& leather);
Relief boot(const Ramp& leather);
Relief glove(const Ramp& metal);
Relief hood(const Ramp& cloth);
Relief mask(const Ramp& face);
Relief crown(const Ramp& metal);
Relief shield(const Ramp& metal);
Relief amulet(const Ramp& gem);
Relief ring(const Ramp& gem);

// --- things ---
Relief book(const Ramp& cover);
Relief letter(const Ramp& seal);
Relief lantern(const Ramp& light);
Relief hourglass(const Ramp& sand);
Relief bell(const Ramp& metal);
Relief drum(const Ramp& skin);
Relief goblet(const Ramp& drink);
Relief bottle(const Ramp& drink);
Relief coin(const Ramp& metal);
Relief dice(const Ramp& bone);
Relief key(const Ramp& metal);
Relief gate(const Ramp& wood);
Relief roof(const Ramp& tiles);
Relief signpost(const Ramp& wood);
Relief grave(const Ramp& stone);
Relief medal(const Ramp& ribbon);
Relief banner(const Ramp& cloth);
Relief bread(const Ramp& crust);
Relief purse(const Ramp& leather);
Relief rune_stone(const Ramp& rock, const Ramp& light, int letter);

// --- bodies ---
Relief hand(const Ramp& skin);
Relief fist(const Ramp& skin);
Relief eye(const Ramp& iris);
Relief heart(const Ramp& flesh);
Relief skull(const Ramp& bone);
Relief thigh_bone(const Ramp& bone);
Relief maw(const Ramp& teeth);
Relief claws(const Ramp& light);
Relief paw(const Ramp& fur);
Relief wing(const Ramp& feathers);
Relief feather(const Ramp& vane);
Relief moth(const Ramp& wings);
Relief bird(const Ramp& feathers);
Relief bull(const Ramp& fur);
Relief tusks(const Ramp& ivory);
Relief figure(const Ramp& body);
Relief egg(const Ramp& shell);

// --- the world ---
Relief fire(const Ramp& light);
Relief coal(const Ramp& light);
Relief drop(const Ramp& liquid);
Relief wave(const Ramp& water);
Relief wind(const Ramp& air);
Relief cloud(const Ramp& vapour);
Relief lightning(const Ramp& light);
Relief sun(const Ramp& light);
Relief moon(const Ramp& light);
Relief eclipse(const Ramp& light);
Relief star(const Ramp& light);
Relief comet(const Ramp& light);
Relief snowflake(const Ramp& ice);
Relief icicles(const Ramp& ice);
Relief shard(const Ramp& ice);
Relief crystals(const Ramp& gem);
Relief boulder(const Ramp& stone);
Relief mountain(const Ramp& stone);
Relief layers(const Ramp& stone);
Relief crack(const Ramp& light);
Relief tree(const Ramp& leaves);
Relief leaf(const Ramp& green);
Relief wheat(const Ramp& grain);

// --- what skills do ---
Relief slash(const Ramp& light);    // one wide cut
Relief burst(const Ramp& light);    // a ring that runs outwards
Relief breath(const Ramp& light);   // a cone from the lower left
Relief coil(const Ramp& light);     // a spiral
Relief bolt_of(const Ramp& light);  // a flying ball with a tail
Relief links(const Ramp& light);    // from one to the next
Relief pool_of(const Ramp& light);  // lies on the ground
Relief speed(const Ramp& light);    // lines that something leaves behind
Relief target(const Ramp& light);
Relief pulse(const Ramp& light);
Relief thread(const Ramp& light);
Relief crackle(const Ramp& light);  // fine cracks or veins
Relief orbit(const Ramp& light);    // a small one on its way around a large one
Relief web(const Ramp& light);

}
