/*
 * Drives a client process through one of two scenarios and reports the player's holdings on the
 * console before and after it. The leave scenario saves a bookmark and sends four armies out. The
 * return scenario moves the castle, jumps to that bookmark and visits the world view, so it needs
 * a player for whom the leave scenario has run. Steps are nested enumerators: Play yields a
 * scenario, which yields taps and waits, and each must finish before the next begins.
 */
using System.Collections;
using System.Numerics;
using Movra.Engine.Widgets;
using static Movra.Game.Tests.City.Bot;

namespace Movra.Game.Tests.World;

/// <summary>Controls the player of <see cref="WorldPlaythroughTests"/>, in a client process of its own.</summary>
internal static class WorldMapBot
{
    public const string LeaveScenario = "leave", ReturnScenario = "return";

    private const string ArmyScreen = UISelectArmyToMarch.Screen, CastlePanel = "PlayerCastleUI",
        FieldPanel = "WorldResourcesMineUI";

    /// <summary>
    /// Looked up at each use, because the player does not exist until the bot has entered the city.
    /// </summary>
    private static WorldController World => GlobalManager.main_actor!.GetWorldController();

    private static PropController Store => GlobalManager.main_actor!.GetPropController();

    private static XMapScroller Map => UIMgr.instance.GetUI(UIWorldMap.Screen)!.Need<UIWorldMap>().Scroller;

    public static IEnumerator Play(string scenario)
    {
        yield return EnterCity();
        // The marks tell the process that reads the output which line holds the first values and
        // which the last.
        Console.WriteLine(StartMark + ReadHoldings());
        yield return Tap("UIMainUI", "World");
        // The map is ready for a search when it has cells and the clouds that cover its loading
        // are gone.
        yield return Wait.Until(() => World.mapGridList.Count > 0 && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
        yield return scenario == LeaveScenario ? SendArmies() : MoveAndTravel();
        yield return TakeScreenshot("end");
        Console.WriteLine(EndMark + ReadHoldings());
    }

    private static IEnumerator SendArmies()
    {
        yield return SearchAndTap("W");
        // This bookmark is the one that MoveAndTravel opens in the later run.
        yield return Tap(FieldPanel, "BookMark");
        yield return Tap("WorldBookMarkUI", "left");
        yield return Tap("WorldBookMarkUI", "SureBtn");
        yield return Tap(FieldPanel, "CollectBtn");
        yield return Tap(ArmyScreen, "SelectSoldier");
        yield return SendArmy(ArmyScreen, "BattleBtn", MARCH_TP.MARCH_TP_COLLECT);

        yield return SearchAndTap("1");
        yield return Tap("WorldMonsterUI", "Hunting");
        yield return SendArmy(ArmyScreen, "BattleBtn", MARCH_TP.MARCH_TP_MONSTER);

        // The reply comes through a callback, so the variable stays null until the wait below sees
        // it filled. The search skips holders whose g_n equals the player's own group name, so
        // that the target is not an ally. If it found nobody, the wait would not end.
        JsonTree? otherPlayer = null;
        HallowController.requestHallowRank(reply => otherPlayer = reply.GetSubJsonTreeList("list")
            .Find(holder => holder.GetString("g_n") != Store.GetString("group.g_s_name")));
        yield return Wait.Until(() => otherPlayer != null);
        UIWorldMap.ShowAndMove(otherPlayer!.GetInt("pos.x"), otherPlayer.GetInt("pos.y"), false, 0, null, null, true);
        yield return TapMiddle();
        yield return Tap(CastlePanel, "ScoutBtn");
        // The warning about war fever is confirmed here, for the scouts. The attack below goes
        // straight from the panel to the choice of the army.
        yield return Tap("WarFeverUI", "checkbox");
        yield return Tap("WarFeverUI", "btn_confirm");
        yield return SendArmy("WorldScoutUI", "ScoutBtn", MARCH_TP.MARCH_TP_SCOUT);
        yield return TapMiddle();
        yield return Tap(CastlePanel, "AttachBtn");
        yield return Tap(ArmyScreen, "SelectSoldier");
        yield return SendArmy(ArmyScreen, "BattleBtn", MARCH_TP.MARCH_TP_ATK_PLAYER);
    }

    private static IEnumerator MoveAndTravel()
    {
        // The cell is remembered, because the wait after the move looks for a castle at exactly
        // these coordinates.
        var freeCell = World.FindNearestRes(EnumKingdom.TYPE_SPACE, ResType.ALL, null, 0, false)!;
        UIWorldMap.ShowAndMove(freeCell.GetInt("x"), freeCell.GetInt("y"), false, 0, null, null, true);
        yield return TapMiddle();
        yield return Tap("MapBlockInfoUI", "TransferBtn");
        yield return Tap("ResetLordGeniusUI", "ResetBtn");
        yield return Tap("MessageBox", "0");
        yield return Wait.Until(() => Map.ItemAt(freeCell.GetInt("x"), freeCell.GetInt("y")) is XMapCastle);
        yield return Tap(UIWorldMap.Screen, "MAP");
        yield return Tap(MiniWorld.Screen, "filter");
        yield return Tap("BookMarkShowUI", "GoToBtn");
        // The jump is complete when the centre of the map has the x of the first bookmark.
        yield return Wait.Until(() => Map.centerX == Store.GetSubJsonTreeList("bookmark")[0].GetInt("x"));

        yield return Tap(UIWorldMap.Screen, "MAP");
        yield return Tap(MiniWorld.Screen, "WORLD_ENTRANCE");
        yield return Wait.Until(() => UIMgr.instance.IsUIActive(UIEarthWorld.Screen)
            && PreviewerEarthManager.Instance.m_curState == PreviewerEarthManager.State.MainView);
        yield return Tap(UIEarthWorld.Screen, "Close");
        yield return Wait.Until(() =>
            UIMgr.instance.IsUIActive(UIWorldMap.Screen) && !UIMgr.instance.IsUIActive("CloudLoadingUI"));
    }

    /// <summary>Searches the map for a resource or a type of monster, and taps the cell that was found.</summary>
    private static IEnumerator SearchAndTap(string id)
    {
        // The search panel takes its last choice from these preferences, so the search needs no
        // taps to select a type or level. "W" searches for a resource of level 1, and another id
        // for a monster of the level in monster_lock_lv, or 1 if that is missing.
        PlayerPrefsManager.SetString("UISearchResPanel.LAST_SEARCH_ID", id);
        PlayerPrefsManager.SetInt("UISearchResPanel.LAST_SEARCH_TYPE",
            id == "W" ? EnumKingdom.TYPE_RES : EnumKingdom.TYPE_MONSTER);
        PlayerPrefsManager.SetInt("UISearchResPanel.SEARCH_ID_LV." + id,
            id == "W" ? 1 : Store.GetInt("monster_lock_lv", 1));
        // Taken before the search starts: a changed position is the sign that the result has
        // arrived and moved the map.
        var positionBefore = UIWorldMap.CurPos;
        yield return Tap(UIWorldMap.Screen, "SEARCH");
        yield return Tap(UISearchResPanel.Screen, "btnSearch");
        yield return Wait.Until(() =>
            UIWorldMap.CurPos != positionBefore && Map.ItemAt(Map.centerX, Map.centerY) != null);
        yield return Tap(UISearchResPanel.Screen, "Close");
        yield return TapMiddle();
    }

    private static IEnumerator TapMiddle()
    {
        // Half the screen size, so a screen of 1280 by 720 is tapped at 640, 360, where the map
        // shows its centre cell.
        var middle =
            new Vector2(GameHost.Current.Application.ScreenWidth, GameHost.Current.Application.ScreenHeight) / 2;
        // The function gives null, which means not yet, until the world's data belongs to the
        // centre that the map shows and no request is open. The pick must also hit the map itself,
        // or the tap would land on a panel that still covers it.
        return Tap("cell",
            () => (World.viewCenterX, World.viewCenterY, World.m_waitForMapData) == (Map.centerX, Map.centerY, false)
                && PointerEvents.Current.Pick(middle, out _)?.GetComponentInParent<XMapScroller>() != null
                    ? middle
                    : null);
    }

    private static IEnumerator SendArmy(string screen, string button, MARCH_TP type)
    {
        yield return Tap(screen, button);
        // A march of this type must not be out already, or the wait would end at once. The four
        // calls use four different types.
        yield return Wait.Until(() => World.GetMarchInfoByType(type) != null);
    }

    /// <summary>
    /// WorldPlaythroughTests reads these values by their keys: "out" adds up the soldiers on the
    /// march, "prey" is the monster level, with 1 as its default, and "place" joins x and y, as in
    /// "12 34".
    /// </summary>
    private static JsonTree ReadHoldings() => JsonTree.Create(
        "out", Store.GetSubJsonTree("soldier_list")!.Values.OfType<JsonTree>().Sum(kind => kind.GetInt("march")),
        "prey", Store.GetInt("monster_lock_lv", 1),
        "wood", Store.GetInt("user_info.score.W"), "place", $"{Store.GetInt("x")} {Store.GetInt("y")}");
}
