#!/bin/sh
# Plays the game in the first folder, in a real window, with keys and clicks: a new hunter goes from the Haven into a
# hunt, walks, attacks and goes home. Writes pictures of each step to the second folder.
#     xvfb-run -a -s '-screen 0 1280x720x24' tests/desktop/play.sh build/release PICTURES
set -e
mkdir -p "$2"
pictures=$(realpath "$2")
program=$(realpath "$1")/quillfane
XDG_DATA_HOME=$(mktemp -d)
export XDG_DATA_HOME
save=$XDG_DATA_HOME/Quillfane/saves/lysa.json
said=$pictures/said.txt
cd /  # the game must find its files from any working directory
"$program" >"$said" 2>&1 &
game=$!
trap 'kill $game 2>/dev/null || true; rm -r "$XDG_DATA_HOME"' EXIT

see() { import -silent -window root "$pictures/$1.png"; }
press() { xdotool key --delay 500 "$@" sleep 1; }
click() { xdotool mousemove --window "$window" "$1" "$2" click 1 sleep 1; }

fail() {  # WHY
    see instead
    echo "$1. $pictures/instead.png shows the screen at that time. The output of the game:" >&2
    cat "$said" >&2
    exit 1
}
# await WHAT CONDITION: waits up to a minute
await() {
    for _ in $(seq 60); do
        if "$2"; then
            see "$1"
            return
        fi
        sleep 1
    done
    fail "No $1 within a minute"
}
window_is_open() { window=$(xdotool search --onlyvisible --name '^Quillfane$'); }
much_is_drawn() { [ "$(import -silent -window "$window" png:- | identify -format %k -)" -gt 5000 ]; }
hunter_is_saved() { [ -s "$save" ]; }
hunt_begins() {
    press Return  # "Go hunting", then "Through the gate"
    grep -q '^world seed' "$said"
}
game_ends() {
    click 1173 683  # "Quit"
    ! xdotool search --name '^Quillfane$' >/dev/null
}

await window window_is_open
await title much_is_drawn
click 200 196  # the field for a name
xdotool type Lysa
press Return  # "New hunter: choose skills"
click 973 555  # "Begin"
await hunter hunter_is_saved
await gate hunt_begins
await hunt much_is_drawn
xdotool keydown d sleep 2 keyup d
click 800 360
see blow
press Escape Left Return  # "Leave"
await end game_ends
wait $game || fail "The game ended with an error"
seed=$(sed -n 's/^world seed: //p' "$said")
grep -q "\"seed\": $seed" "$save" || fail "The hunter was saved, but not that they hunted in world $seed"
echo "played: $program"
