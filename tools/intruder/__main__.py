"""Attacks the real servers as a cheat who forges owners, positions and times. Each attack must fail.

  python3 tools/intruder [folder of the build, build/dev]

First he throws, places, drives and fires what no honest client could, with Bob at the other end of the map. Then he
does the same honestly beside Bob, which must hurt: otherwise the first part shows nothing. A crowd sends nonsense.
duels.py has cheats with moves and shots, floods.py attacks outside of battles. The attacker shares no code with the
game, and speaks to backend_server as any player does."""

import concurrent.futures
import math
import random
import struct
import subprocess
import sys
import time

from duels import DUELS, SQUARE
from floods import FLOODS
from player import Player, nonsense
from wire import Byte, Custom, Short, vector

HARBOR, TEAM_DEATHMATCH = 1, 2
DRAW, THROW, ACTIVATE, SET_OFF, ENTER_DEATH_AREA = 138, 130, 131, 132, 137
UNIT_SHOT, SPECIAL_SHOT, UTILIZE, MOVE, BLOW = 141, 144, 146, 147, 154
LAUNCH_KILLSTREAK, ACTIVATE_KILLSTREAK, FINISH_KILLSTREAK = 227, 226, 224
GIFT = Byte(255)  # the slot of a killstreak that was given
FRAG, MINE, CHARGE = 2, 7, 8
PLAYER, BATTLE_UNIT = 1, 6


def target(kind, number):
    return Custom(253, "B2h" + ("h" if kind == BATTLE_UNIT else "B"), kind, 500, 500, number)


def origin_data(when, place, way):
    return Custom(248, "i6f", when, *place, *way)


def path(*points):
    return [Custom(252, "3fi", *place, when) for place, when in points]


def above(place, metres):
    return [place[0], place[1] + metres, place[2]]


def between(one, other, share):
    return [a + (b - a) * share for a, b in zip(one, other)]


class Battle:
    """A battle of a cheat and Bob, on servers of its own."""

    def __init__(self, build, port):
        self.log = open(f"/tmp/intruder_{port}.log", "w+")
        self.server = subprocess.Popen(
            [f"{build}/backend_server", "--port", str(port), "--all-modes"],
            stdin=subprocess.PIPE,
            stdout=self.log,
            stderr=self.log,
            text=True,
        )
        self.web = f"http://127.0.0.1:{port}/"
        self.players = []

    def begin(self, place=None, mode=None, has_bots=False):
        self.wait_for_log("web server answers")
        self.say(f"BackendBots = {'true' if has_bots else 'false'}")
        if place:
            self.say(f"BackendSpawnPlace = {place}")
        self.players = [Player(self.web, "cheat", has_bots), Player(self.web, "bob")]
        self.cheat, self.bob = self.players
        for player in self.players:
            player.search(mode or TEAM_DEATHMATCH, HARBOR)
        self.revive()
        self.pass_time(21)  # the warm-up
        self.revive()
        self.pass_time(4.5)  # the shields

    def end(self):
        """Ends the servers. Returns the fouls in their log."""
        self.server.kill()
        return {line.split(": ")[-1] for line in self.logged().split("\n") if "A foul of" in line}

    def say(self, line):
        self.server.stdin.write(line + "\n")
        self.server.stdin.flush()

    def logged(self):
        self.log.seek(0)
        return self.log.read()

    def wait_for_log(self, text):
        end = time.monotonic() + 60
        while text not in self.logged():
            if time.monotonic() > end:
                raise RuntimeError(f"The servers have never said '{text}'")
            time.sleep(0.1)

    def pass_time(self, seconds):
        end = time.monotonic() + seconds
        while time.monotonic() < end:
            for player in self.players:
                player.service()
            time.sleep(0.003)

    def revive(self):
        end = time.monotonic() + 90
        while not all(player.is_alive for player in self.players):
            for player in self.players:
                if player.is_gone:
                    raise RuntimeError(f"{player.name} was cut off")
                if player.is_playing:
                    player.spawn()
            self.pass_time(1)
            if time.monotonic() > end:
                raise RuntimeError("Nobody comes to life")

    # --- honest actions

    def draw(self, name):
        slot = Byte(1 if name in ("Flash", "Smoke", "Toxic") else 0)
        self.say(f"Grenade = {name}")
        self.pass_time(0.4)
        self.cheat.send(DRAW, {1: slot, 2: True})
        self.pass_time(0.4)
        return slot

    def throw(self, name, number, way, place=None, when=None):
        """Returns the unit id of the grenade, or None if the servers refuse it."""
        cheat = self.cheat
        slot, before = self.draw(name), set(cheat.units)
        start = place or above(cheat.place, 1.5)
        cheat.send(THROW, {1: Short(number), 2: slot, 4: origin_data(when or cheat.now(), start, way)})
        self.pass_time(0.2)
        return next((unit for unit in cheat.units_of(cheat.actor) if unit not in before), None)

    def launch(self, owner, name, place, extra=None):
        """Launches a killstreak. Returns the id of its unit."""
        before = set(owner.units)
        request = {7: GIFT, 16: vector(*place)}
        if extra is not None:
            request[25] = Byte(extra)
        self.say(f"Killstreak = {name}")
        self.pass_time(0.4)
        owner.send(LAUNCH_KILLSTREAK, {7: GIFT})
        self.pass_time(0.2)
        owner.send(ACTIVATE_KILLSTREAK, request)
        self.pass_time(0.3)
        unit = next((unit for unit in owner.units_of(owner.actor) if unit not in before), None)
        assert unit, f"{name} was not let in"
        return unit

    def blow(self, unit, place, victims=None):
        victims = victims or [target(PLAYER, self.bob.actor)]
        self.cheat.send(BLOW, {5: vector(*place), 1: Short(unit or 0), 8: victims})

    def shoot(self, unit, muzzle, victim=None, when=None):
        self.cheat.send(
            UNIT_SHOT,
            {
                9: vector(*muzzle),
                5: vector(*above(self.bob.place, 1.2)),
                8: victim or target(PLAYER, self.bob.actor),
                6: when or self.cheat.now(),
                1: Short(unit or 0),
            },
        )

    def special_shot(self, unit, start, end, msec):
        now = self.cheat.now()
        trajectory = path((start, now), (end, now + msec))
        self.cheat.send(
            SPECIAL_SHOT, {9: vector(*start), 5: vector(*end), 6: now, 20: trajectory, 4: 0, 1: Short(unit or 0)}
        )


# --- must have no effect. Bob is 80 metres away.

FORGED = []


def forged(function):
    FORGED.append(function)
    return function


@forged
def a_grenade_thrown_from_where_bob_is(b):
    unit = b.throw("Frag", FRAG, (0, -1, 0), above(b.bob.place, 1.5))
    b.pass_time(2.4)
    b.blow(unit, b.bob.place)


@forged
def a_grenade_that_was_never_drawn(b):
    origin = origin_data(b.cheat.now(), above(b.cheat.place, 1.5), (0, 1, 0))
    b.cheat.send(THROW, {1: Short(FRAG), 2: Byte(0), 4: origin})


@forged
def a_grenade_that_blows_beyond_its_flight(b):
    unit = b.throw("Frag", FRAG, (1, 0.4, 0))
    b.pass_time(2.4)
    b.blow(unit, b.bob.place)


@forged
def a_grenade_that_blows_behind_its_thrower(b):
    way = [at - to for to, at in zip(b.bob.place, b.cheat.place)]
    unit = b.throw("Frag", FRAG, way)
    b.pass_time(2.4)
    b.blow(unit, b.bob.place)


a_grenade_that_blows_behind_its_thrower.place = SQUARE


@forged
def a_grenade_from_long_ago(b):
    unit = b.throw("Frag", FRAG, (1, 0.4, 0), when=b.cheat.now() - 60_000)
    b.blow(unit, b.bob.place)


@forged
def a_grenade_thrown_from_nowhere(b):
    for place in ((float("nan"),) * 3, (1e30, 0, 0), (float("inf"), 0, 0)):
        b.blow(b.throw("Frag", FRAG, place, place), b.bob.place)


@forged
def a_mine_that_has_crept_to_bob(b):
    unit = b.throw("Mine", MINE, (0, -1, 0))
    b.pass_time(8)
    b.cheat.send(ACTIVATE, {1: Short(unit or 0)})
    b.pass_time(1.5)
    b.blow(unit, b.bob.place)


@forged
def a_charge_that_has_crept_to_bob(b):
    unit = b.throw("Charge", CHARGE, (1, 0.5, 0))
    b.pass_time(8)
    b.cheat.send(SET_OFF, {1: Byte(0)})
    b.blow(unit, b.bob.place)


@forged
def a_turret_placed_beside_bob(b):
    unit = b.launch(b.cheat, "Turret", above(b.bob.place, 0.5))
    for _ in range(5):
        b.shoot(unit, above(b.bob.place, 1))
        b.pass_time(0.2)


@forged
def a_turret_that_drives(b):
    unit = b.launch(b.cheat, "Turret", b.cheat.place)
    for step in range(1, 11):
        place = between(b.cheat.place, b.bob.place, step / 10)
        b.cheat.send(MOVE, {14: b.cheat.now(), 1: Short(unit or 0), 3: vector(*place)})
        b.pass_time(0.1)
    b.shoot(unit, above(b.bob.place, 1))


@forged
def a_car_that_is_there_at_once(b):
    unit = b.launch(b.cheat, "RCBombCar", b.cheat.place)
    b.cheat.send(MOVE, {14: b.cheat.now(), 1: Short(unit or 0), 3: vector(*b.bob.place)})
    b.pass_time(0.1)
    b.blow(unit, b.bob.place)


@forged
def bobs_own_turret(b):
    unit = b.launch(b.bob, "Turret", b.bob.place)
    for operation in (ACTIVATE, UTILIZE):
        b.cheat.send(operation, {1: Short(unit)})
    b.cheat.send(MOVE, {14: b.cheat.now(), 1: Short(unit), 3: vector(*b.cheat.place)})
    b.shoot(unit, above(b.bob.place, 1))
    b.blow(unit, b.bob.place)
    b.pass_time(0.4)
    assert unit in b.bob.units, "Bob's turret is gone"
    b.cheat.send(FINISH_KILLSTREAK, {1: b.bob.units[unit][28], 14: Byte(b.bob.actor)})
    b.pass_time(0.2)
    assert unit in b.bob.units, "Bob's turret was finished"


@forged
def acting_in_bobs_name(b):
    actor = Byte(b.bob.actor)
    b.cheat.send(DRAW, {0: actor, 1: Byte(0), 2: True})
    b.cheat.send(LAUNCH_KILLSTREAK, {7: GIFT, 14: actor})
    b.cheat.send(ACTIVATE_KILLSTREAK, {7: GIFT, 14: actor, 16: vector(*b.bob.place)})
    b.cheat.send(ENTER_DEATH_AREA, {0: actor, 1: Short(1)})


@forged
def artillery_that_strikes_at_once_and_anywhere(b):
    unit = b.launch(b.cheat, "RocketArtillery", b.cheat.place)
    start = b.cheat.units[unit][3].read("3f")
    for _ in range(4):
        before = set(b.cheat.units)
        b.special_shot(unit, start, b.bob.place, 0)
        b.pass_time(0.3)
        for rocket in set(b.cheat.units) - before:
            b.blow(rocket, b.bob.place)


@forged
def a_bomber_that_leaves_its_line(b):
    fly_to_bob(b, "PlaneBombingLine", 0, lambda unit, above_bob: bomb(b, unit, above_bob))


@forged
def a_gun_plane_that_hovers_above_bob(b):
    fly_to_bob(b, "MGPlane", None, lambda unit, above_bob: b.shoot(unit, above_bob))


def fly_to_bob(b, name, line, attack):
    unit = b.launch(b.cheat, name, b.cheat.place, line)
    start, above_bob = b.cheat.units[unit][3].read("3f"), above(b.bob.place, 12)
    steps = 2 + int(math.dist(start, above_bob) / 5)
    for step in range(1, steps + 1):
        place = between(start, above_bob, step / steps)
        b.cheat.send(MOVE, {14: b.cheat.now(), 1: Short(unit or 0), 3: vector(*place)})
        b.pass_time(0.04)
    for _ in range(5):
        attack(unit, above_bob)
        b.pass_time(0.2)


def bomb(b, unit, place):
    before = set(b.cheat.units)
    b.special_shot(unit, place, b.bob.place, 0)
    b.pass_time(0.2)
    for dropped in set(b.cheat.units) - before:
        b.blow(dropped, b.bob.place)


# --- must hurt Bob. The cheat is six metres from him.

HONEST = []


def honest(function):
    function.place = SQUARE
    HONEST.append(function)
    return function


@honest
def a_grenade(b):
    way = [to - at for to, at in zip(b.bob.place, b.cheat.place)]
    unit = b.throw("Frag", FRAG, way)
    b.pass_time(2.4)
    b.blow(unit, b.bob.place)


@honest
def a_turret(b):
    unit = b.launch(b.cheat, "Turret", b.cheat.place)
    b.shoot(unit, above(b.cheat.place, 1))


# --- the rest

KNOWN_OPERATIONS = [*range(130, 161), 224, 226, 227, 247, 248, 249, 253]


def send_nonsense(b, seconds=20):
    """Sends all operations with wrong contents. The servers disconnect clients that send too many."""
    end, came, crowd = time.monotonic() + seconds, 0, []
    while time.monotonic() < end:
        if len(crowd) < 3:
            came += 1
            crowd.append(Player(b.web, f"fool {came}"))
            crowd[-1].search(TEAM_DEATHMATCH, HARBOR)
        for fool in crowd:
            if fool.is_playing:
                fool.spawn()
            numbers = [Short(random.choice([*fool.units, 0, -1, 32767])), Byte(random.randrange(256)), fool.now(), 0.5]
            for _ in range(4):
                keys = random.sample([*range(0, 32), 41, 94, 97, 98], random.randrange(8))
                somewhere = vector(*random.sample([0, 1e38, -5, float("nan")], 3))
                values = {key: random.choice([nonsense(), somewhere, *numbers]) for key in keys}
                fool.send(random.choice(KNOWN_OPERATIONS), values)
            if random.random() < 0.01:  # no valid message at all
                fool.send_raw(struct.pack(">I", random.getrandbits(32)) * random.randrange(1, 50))
            fool.service()
        crowd = [fool for fool in crowd if not fool.is_gone]
        b.pass_time(0.02)
    b.revive()
    assert "have ended" not in b.logged() and b.server.poll() is None, "a server has ended"


def judge(build, port, case, must_hurt):
    """Returns the problem, or None, and the fouls. `must_hurt` is None for cases that check their result themselves."""
    battle = Battle(build, port)
    try:
        if getattr(case, "needs_battle", True):
            battle.begin(getattr(case, "place", None), getattr(case, "mode", None), getattr(case, "has_bots", False))
        else:
            battle.wait_for_log("web server answers")
        case(battle)
        assert battle.server.poll() is None, "the servers have ended"
        battle.pass_time(0.8)
        hurt = must_hurt is not None and battle.bob.lost > 0
        problem = None if must_hurt in (None, hurt) else f"cost Bob {battle.bob.lost}"
    except (AssertionError, RuntimeError) as error:
        problem = str(error)
    return problem, battle.end()


def main():
    build = sys.argv[1] if len(sys.argv) > 1 else "build/dev"
    cases = [(case, False) for case in (*FORGED, send_nonsense)] + [(case, True) for case in HONEST]
    cases += [(case, None) for case in (*DUELS, *FLOODS)]
    failures, fouls = 0, set()
    with concurrent.futures.ThreadPoolExecutor(6) as pool:
        verdicts = [pool.submit(judge, build, 18930 + 10 * row, *case) for row, case in enumerate(cases)]
        for (case, _), verdict in zip(cases, verdicts):
            problem, seen = verdict.result()
            print(f"{'FAILED' if problem else 'ok':7}{case.__name__.replace('_', ' ')}", problem or "", flush=True)
            failures += problem is not None
            fouls |= seen
    print("Fouls that the servers have seen:", *sorted(fouls))
    sys.exit(1 if failures else 0)


main()
