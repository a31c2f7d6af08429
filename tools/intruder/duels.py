"""Cheats with moves and shots, a few metres from Bob. Each must gain next to nothing."""

import time

from wire import Byte, Custom, vector

SHOT, SWITCH, PICK, DROP, MOVED, MODES_OWN = 148, 152, 156, 157, 160, 248
START_PLANTING, FINISH_PLANTING, START_DEFUSING = Byte(3), Byte(5), Byte(6)  # kinds of the operation MODES_OWN
SWITCHED = 110  # the event
BOMB = 256  # the mode
HEAD = 32
RIFLE, PISTOL = Byte(0), Byte(1)
RIFLES_DAMAGE, RIFLES_INTERVAL = 24, 100  # to the body; milliseconds

SQUARE = "-3 0 -7"
BESIDE_A_CONTAINER = "5.5 0 -14.6"
ON_BOTH_SIDES_OF_A_WALL = "30 0 -7"
AMONG_HIS_BOTS = "-46 0 4"
WHERE_BOMBS_ARE_PLANTED = "-16 0 -19"

DUELS = []


def duel(place=SQUARE, mode=None, has_bots=False):
    """Registers a case. Both players spawn at `place`, six metres apart."""

    def enlist(function):
        function.place, function.mode, function.has_bots = place, mode, has_bots
        DUELS.append(function)
        return function

    return enlist


def above(place, metres):
    return [place[0], place[1] + metres, place[2]]


def fire(shooter, victim, when=None, zone=0, ahead=0, bot=None):
    target = Custom(254, "B2hB", 1 | zone, 0, 0, victim.actor)
    at, (x, y, z) = above(victim.place, 1.2), above(shooter.place, 1.6)
    eye = x + ahead, y, z
    stamp = shooter.now() if when is None else when
    whose = {29: vector(*eye)} if bot is None else {24: Byte(bot)}
    shooter.send(SHOT, {11: vector(*at), 27: stamp, 12: 0, 106: RIFLE, 86: [target], **whose})


def go(b, x=0.0, y=0.0, z=0.0, seconds=1.0):
    """Moves in a straight line, through walls, too. Returns the position that Bob is sent."""
    start, steps = b.cheat.place, max(int(seconds * 20), 1)
    for step in range(1, steps + 1):
        share = step / steps
        b.cheat.place = [start[0] + x * share, start[1] + y * share, start[2] + z * share]
        b.pass_time(0.05)
    b.pass_time(0.1)
    return b.bob.enemies[b.cheat.actor]


@duel(BESIDE_A_CONTAINER)
def he_walks_into_a_container(b):
    assert go(b, x=3.5, seconds=0.7)[0] < 8, "he is in it"


@duel()
def he_sinks_into_the_floor(b):
    assert go(b, y=-1.95, seconds=1)[1] > -1, "nobody can hit him there"


@duel()
def he_flies(b):
    go(b, y=20, seconds=4)
    b.pass_time(3)
    assert not b.cheat.is_alive, "he hovers over the map"


@duel()
def he_runs_faster_than_anybody_can(b):
    for turn in range(20):  # ten metres a second
        go(b, z=4 if turn % 2 else -4, seconds=0.3)
    assert "TooFast" in b.logged(), "nobody minds"


@duel()
def he_saves_up_the_shots_of_a_second(b):
    now = b.cheat.now()
    for shot in range(10):
        fire(b.cheat, b.bob, now - RIFLES_INTERVAL * (9 - shot))
    b.pass_time(0.1)
    assert 0 < b.bob.lost <= 3 * RIFLES_DAMAGE, f"at once they cost Bob {b.bob.lost}"


@duel()
def he_picks_a_rifle_up_between_two_shots(b):
    b.bob.send(DROP, {1: Custom(250, "6f", *above(b.bob.place, 1), 0, 0, 0), 2: RIFLE, 3: b.bob.now()})
    b.pass_time(0.5)
    assert b.cheat.drops, "Bob's rifle does not lie there"
    fire(b.cheat, b.bob)
    b.cheat.send(PICK, {1: Byte(max(b.cheat.drops))})
    for _ in range(5):
        fire(b.cheat, b.bob)
    b.pass_time(0.15)
    assert 0 < b.bob.lost <= RIFLES_DAMAGE, f"two rifles have cost Bob {b.bob.lost}"


@duel()
def he_draws_the_rifle_in_his_hand_between_two_shots(b):
    for _ in range(5):
        fire(b.cheat, b.bob)
        b.cheat.send(SWITCH, {2: RIFLE, 3: b.cheat.now(), 4: True})
    b.pass_time(0.15)
    assert 0 < b.bob.lost <= 3 * RIFLES_DAMAGE, f"at once they cost Bob {b.bob.lost}"


@duel(ON_BOTH_SIDES_OF_A_WALL)
def he_holds_his_rifle_through_a_wall(b):
    for metres in (0, 0.7, 1.3, 1.45):
        fire(b.cheat, b.bob, ahead=metres)
        b.pass_time(0.3)
    assert b.bob.lost == 0, f"it has cost Bob {b.bob.lost}"
    assert "BehindWall" in b.logged(), "nobody minds"


@duel()
def he_fires_from_beside_himself(b):
    """From there he would see round the corner behind which he stands."""
    for metres in (1.2, 1.4):
        fire(b.cheat, b.bob, ahead=metres)
        b.pass_time(0.3)
    assert b.bob.lost == 0, f"it has cost Bob {b.bob.lost}"
    fire(b.cheat, b.bob, ahead=0.3)
    b.pass_time(0.3)
    assert b.bob.lost > 0, "honest shots do not count"


def may(b, player, what, *more):
    del player.answers[:]
    player.send(MODES_OWN, {0: what, **dict(enumerate(more, 1))})
    b.pass_time(0.3)
    results = [answer[2].get(1) for answer in player.answers if answer[0] == MODES_OWN]
    assert results, "nobody answers"
    return not results[0]


def begin_planting(b):
    """Returns the player with the bomb, and the seconds that planting takes."""
    planter = next((player for player in b.players if may(b, player, START_PLANTING, Byte(0), player.now())), None)
    assert planter, "nobody can plant"
    return planter, (planter.answers[-1][2][2] - planter.now()) / 1000


@duel(WHERE_BOMBS_ARE_PLANTED, BOMB)
def he_walks_about_while_he_plants(b):
    planter, seconds = begin_planting(b)
    site, end = planter.place, time.monotonic() + seconds
    for goal in ([site[0] + 9, *site[1:]], site):
        for _ in planter.walk(goal, 6.5):
            b.pass_time(0.05)
    b.pass_time(max(end - time.monotonic(), 0))
    assert not may(b, planter, FINISH_PLANTING, Byte(0), vector(*planter.place), 0), "it is planted"


@duel(WHERE_BOMBS_ARE_PLANTED, BOMB)
def he_hangs_the_bomb_in_the_air(b):
    site = Byte(0)
    planter, seconds = begin_planting(b)
    b.pass_time(seconds)
    if may(b, planter, FINISH_PLANTING, site, vector(*above(planter.place, 1.98)), 0):
        defuser = next(player for player in b.players if player is not planter)
        for _ in defuser.walk(planter.place):
            b.pass_time(0.05)
        assert may(b, defuser, START_DEFUSING, defuser.now()), "nobody can defuse it"


@duel()
def he_calls_a_chest_a_head(b):
    fire(b.cheat, b.bob, zone=HEAD)
    b.pass_time(0.2)
    assert b.bob.lost == RIFLES_DAMAGE, f"it has cost Bob {b.bob.lost}"


@duel()
def he_flees_from_his_death(b):
    for _ in range(3):
        fire(b.bob, b.cheat)
        b.pass_time(0.2)
    b.cheat.leave()
    b.players.remove(b.cheat)
    b.pass_time(0.5)
    assert (b.bob.actor, b.cheat.actor) in b.bob.kills, "nobody has killed him"


@duel()
def he_floods_the_others(b):
    before = b.bob.heard[SWITCHED]
    for number in range(4000):
        b.cheat.send(SWITCH, {2: PISTOL if number % 2 else RIFLE, 3: b.cheat.now(), 4: True})
        if number % 100 == 0:
            b.pass_time(0.01)
    b.pass_time(1)
    heard = b.bob.heard[SWITCHED] - before
    assert heard <= 60, f"Bob has heard of {heard} switches"


@duel(AMONG_HIS_BOTS, has_bots=True)
def his_bots_kill_bob_before_he_sees_them(b):
    sudden, lives = 0, 6  # as many as one magazine lasts for
    for _ in range(lives):
        b.revive()
        b.cheat.spawn_bots()
        b.pass_time(4.5)
        whole, hurt, end = b.bob.lost, None, time.monotonic() + 10
        while b.bob.is_alive:
            assert time.monotonic() < end, "they do not kill him at all"
            for bot in b.cheat.bots:
                fire(b.cheat, b.bob, zone=HEAD, bot=bot)
            b.pass_time(0.05)
            if not hurt and b.bob.lost > whole:
                hurt = time.monotonic()
        sudden += time.monotonic() - hurt < 0.4
    assert 0 < sudden < lives, f"they do so in {sudden} of {lives} lives"
