/*
 * Brings the names, species and look of a captured companion in line with the bestiary.
 * recover_capture_identity() chooses the path: old stalkers are identified by their body, giant
 * dragons by their former names, and other species take the name and, if they have an encounter
 * bundle, the look of their entry. A name counts as generated if it equals a species name followed
 * by the roll.
 */
#include "game/career/old_captures.hpp"

#include "game/career/former_names.hpp"
#include "game/content/creature_entry.hpp"
#include "game/content/slug.hpp"

#include <algorithm>

namespace qf {

namespace {

// "Ember Wisp" with a roll of 104 gives "Ember Wisp 104%".
std::string labelled(std::string_view species, int roll_pct) { return fill("%s %d%%", species, roll_pct); }

bool is_any_of(const std::string& name, const std::vector<std::string>& species, int roll_pct) {
    auto matches = [&](const std::string& old) { return name == labelled(old, roll_pct); };
    return std::ranges::any_of(species, matches);
}

void rename_dragon(PetRecord& pet, const CreatureEntry& dragon) {
    const int roll = pet.roll_pct;
    const std::string name = labelled(dragon.name.en, roll);
    const bool known = pet.name.en == name || is_any_of(pet.name.en, dragon.legacy_names, roll);
    if (known) pet.name.en = name;
    // An empty Portuguese name is filled only if the English one was recognised, since otherwise
    // nothing shows that the companion has a generated name.
    if (is_any_of(pet.name.pt, dragon.legacy_names_pt, roll) || (pet.name.pt.empty() && known))
        pet.name.pt = labelled(dragon.name.pt, roll);
    // A species name would turn an empty body into one that counts as known.
    if (!pet.chassis.empty()) pet.chassis.species_name = dragon.name;
}

// Without a nickname, companions are called after their species, which may have been renamed since.
void rename_with_species(PetRecord& pet, const Bilingual& name) {
    // The former name is needed below to recognise generated names, so it is taken out as the new
    // one goes in.
    const Bilingual former = std::exchange(pet.chassis.species_name, name);
    if (pet.name.en == labelled(former.en, pet.roll_pct)) pet.name.en = labelled(name.en, pet.roll_pct);
    if (pet.name.pt == labelled(former.pt, pet.roll_pct)) pet.name.pt = labelled(name.pt, pet.roll_pct);
}

void revise_look(PetRecord& pet, const CreatureEntry& look) {
    pet.bundle = look.bundle;
    if (!pet.chassis.empty()) {
        pet.chassis.bundle = look.bundle;
        pet.chassis.species_name.pt = look.name.pt;
    }
    const int roll = pet.roll_pct;
    // The English name was already updated by rename_with_species(), so it is compared with the
    // current one; if it matches, the Portuguese name follows it.
    if (pet.name.en == labelled(look.name.en, roll)) pet.name.pt = labelled(look.name.pt, roll);
}

// Older versions called every creature of the fen a "Gloam Stalker"; its body still shows the species.
std::string_view true_species(const CaptureProfile& body) {
    // A dragon must be within 0.00001 of one of the two scales below; a scale of 0.6 gives "", and
    // the companion stays as it is.
    auto is_near = [&](float scale) { return std::abs(body.scale - scale) < 1e-5f; };
    // The size is tested first because the tint may be empty. Red wins if both glows apply: a wisp
    // with the tint 1.3, 1, 1.2 is an ember wisp.
    const bool glows_red = body.tint.size() == 3 && body.tint[0] > 1.2f;
    const bool glows_blue = body.tint.size() == 3 && body.tint[2] > 1.1f;
    if (body.archetype == "lunger") return "gloamfen_lunger";
    if (body.archetype == "brute") return "gloamfen_brute";
    if (body.archetype == "wisp")
        return glows_red ? "ember_wisp" : glows_blue ? "frost_wisp" : "gloamfen_wisp";
    if (body.archetype == "hag") return "fenwitch_hag";
    if (body.archetype == "dragon" && is_near(0.55f)) return "emberwing_matriarch";
    if (body.archetype == "dragon" && is_near(0.675f)) return "pyre_sovereign";
    if (body.archetype == "colossus") return "terravore_colossus";
    return "";
}

void name_old_stalker(PetRecord& pet, const Bestiary& bestiary) {
    const std::string_view slug = true_species(pet.chassis);
    if (slug.empty()) return;
    const CreatureEntry* entry = bestiary.creature(slug);
    // A species without an entry or an English name is named after its slug.
    const std::string name = entry && !entry->name.en.empty() ? entry->name.en : capitalised(slug);
    // A changed name is kept, but the species below is corrected in any case.
    if (pet.name.en == labelled("Gloam Stalker", pet.roll_pct)) pet.name.en = labelled(name, pet.roll_pct);
    pet.species = pet.chassis.species = "core.creature." + std::string(slug);
    pet.chassis.species_name.en = name;
}

}

void recover_capture_identity(PetRecord& pet, const Bestiary& bestiary) {
    const CaptureProfile& body = pet.chassis;
    if (body.species == "core.creature.gloamfen_stalker" && body.species_name.en == "Gloam Stalker")
        return name_old_stalker(pet, bestiary);
    // If the companion and its body name different species, neither can be trusted over the other,
    // so nothing changes.
    if (!body.species.empty() && !pet.species.empty() && body.species != pet.species) return;
    // One of the two may be missing; the other then decides.
    const std::string& id = pet.species.empty() ? body.species : pet.species;
    if (const CreatureEntry* dragon = bestiary.giant_dragon(id)) return rename_dragon(pet, *dragon);
    const CreatureEntry* species = bestiary.species(id);
    if (!species) return;
    // Without a former species name, there is nothing to recognise a generated name by.
    if (!body.species_name.en.empty()) rename_with_species(pet, species->name);
    if (!species->encounter_bundle.empty()) revise_look(pet, *species);
}

}
