"""Attacks on the servers and other players outside of battles. No other player may notice them."""

import http.client
import os
import socket
import time
import urllib.parse

from player import Player

GAME_LOGIC, SOCIAL = 1, 5  # types of servers
ADD_FRIEND, ACCEPT_FRIEND, CHANGE_STATE = 252, 254, 210
USER, ROOM, ADDRESS = 12, 10, 9  # parameters
STATE_CHANGED = 90  # the event

FLOODS = []


def flood(function):
    function.needs_battle = False
    FLOODS.append(function)
    return function


def sign_in(b, name):
    player = Player(b.web, name)
    player.login = player.ask("auth/reg/&v=", **{"data[did]": name})
    player.session = f"&ccid={player.login['user_id']}&cckey={player.login['key']}"
    b.players.append(player)
    return player


def newcomer_can_play(b):
    player = sign_in(b, "newcomer")
    player.connect(GAME_LOGIC, "GM")
    assert player.is_welcome


def processes_of(b):
    """The process ids of the back end and its battle servers."""
    with open(f"/proc/{b.server.pid}/task/{b.server.pid}/children") as children:
        return [b.server.pid, *map(int, children.read().split())]


@flood
def his_account_is_deleted_while_he_is_cut_off(b):
    b.say("BackendDeletionSeconds = 1")
    for number in range(12):
        player = sign_in(b, f"leaver {number}")
        player.connect(SOCIAL, "Social")
        player.ask("pr/deleteAccount/" + player.session)
        b.pass_time(0.13)
    b.pass_time(1.5)
    for player in b.players:
        for _ in range(40):
            player.send(ADD_FRIEND, {})  # nonsense, for which the server disconnects him
        time.sleep(0.13)
    b.pass_time(3)
    b.players.clear()
    newcomer_can_play(b)


@flood
def he_asks_for_a_page_in_many_ranges(b):
    newcomer_can_play(b)
    address = urllib.parse.urlparse(b.web)
    ranges = "0-" + ",0-" * 2700
    callers = []
    for _ in range(40):
        callers.append(socket.create_connection((address.hostname, address.port)))
        callers[-1].sendall(f"GET /auth/reg/ HTTP/1.1\r\nRange: bytes={ranges}\r\n\r\n".encode())
    b.pass_time(2)
    with open(f"/proc/{b.server.pid}/statm") as memory:
        megabytes = int(memory.read().split()[1]) * os.sysconf("SC_PAGE_SIZE") >> 20
    assert megabytes < 600, f"the servers hold {megabytes} MB"


@flood
def he_connects_a_thousand_times(b):
    player = sign_in(b, "many")
    for kind, application in ((GAME_LOGIC, "GM"), (2, "BATTTLE")):
        crowd = []
        for _ in range(500):
            copy = Player(b.web, "many")
            copy.login = player.login
            try:
                copy.connect(kind, application, waits=False)
            except OSError:
                break
            crowd.append(copy)
        b.pass_time(3)
        handles = max(len(os.listdir(f"/proc/{process}/fd")) for process in processes_of(b))
        assert handles < 250, f"a process has {handles} files and connections open"
        newcomer_can_play(b)


@flood
def he_floods_his_friend_with_his_state(b):
    cheat, bob = sign_in(b, "cheat"), sign_in(b, "bob")
    for player in (cheat, bob):
        player.connect(SOCIAL, "Social")
    cheat.send(ADD_FRIEND, {USER: bob.login["user_id"]})
    b.pass_time(0.3)
    bob.send(ACCEPT_FRIEND, {USER: cheat.login["user_id"]})
    b.pass_time(0.3)
    before = bob.heard[STATE_CHANGED]
    for number in range(3000):
        cheat.send(CHANGE_STATE, {ROOM: number % 2, ADDRESS: 1})
    b.pass_time(1)
    heard = bob.heard[STATE_CHANGED] - before
    assert 0 < heard < 20, f"Bob has heard of {heard} changes"


@flood
def he_fills_the_log(b):
    before, end = len(b.logged()), time.monotonic() + 3
    while time.monotonic() < end:
        player = Player(b.web, "writer")
        player.login = b.players[0].login if b.players else sign_in(b, "writer").login
        player.connect(SOCIAL, "Social", waits=False)
        for _ in range(40):
            player.send(ADD_FRIEND, {})
        player.leave()
    b.players.clear()
    written = len(b.logged()) - before
    assert written < 10_000, f"it has grown by {written} bytes"


@flood
def his_page_never_ends(b):
    address = urllib.parse.urlparse(b.web)
    callers = [socket.create_connection((address.hostname, address.port)) for _ in range(400)]
    for caller in callers:
        try:
            caller.sendall(b"POST /auth/reg/ HTTP/1.1\r\nContent-Length: 60000\r\n\r\n")
        except OSError:
            pass  # pushed out by newer connections
    page = http.client.HTTPConnection(address.hostname, address.port, timeout=5)
    page.request("GET", "/auth/reg/")
    assert page.getresponse().status, "nobody else is served"
