/*
 * Shows one row for each entry of the march queue, with its timer, state, target and buttons. Draw
 * requests the queue and at once shows the entries already held; ShowQueue can also be called with
 * other data. Each row reads its entry through QueuedMarch, and GetMainButton decides what its
 * main button does. When a row's timer ends, the whole list is drawn again.
 */
using static Movra.Game.MARCH_TP;
using static Movra.Game.MarchTo;

namespace Movra.Game;

/// <summary>Lists the player's marches.</summary>
public class UIMarchInfo : WorldScreen
{
    public static void ShowUI() => Open("MarchInfoUI");

    /// <summary>Returns the icon for a march's type and state; empty if there is none.</summary>
    public static string GetIcon(MARCH_TP tp, MarchTo state)
    {
        // The numbers are endings of sprite names, and 0 means no icon. A staying MARCH_TP_COLLECT
        // gives "march_10"; a staying MARCH_TP_SCOUT gives an empty string.
        var (going, returning, staying) = tp switch
        {
            MARCH_TP_OCCUPY or MARCH_TP_GARRISON => (1, 2, 13),
            MARCH_TP_TRANSPORT => (8, 9, 0),
            MARCH_TP_HELP => (1, 2, 12),
            MARCH_TP_COLLECT => (1, 2, 10),
            MARCH_TP_SCOUT => (3, 4, 0),
            MARCH_TP_ATK_PLAYER or MARCH_TP_DEF => (1, 2, 0),
            MARCH_TP_MASS_PUBLISH => (7, 2, 11),
            MARCH_TP_MASS_JOIN or MARCH_TP_GUILD_BUILD or MARCH_TP_BUILD_PUBLISH => (1, 2, 11),
            MARCH_TP_MONSTER => (5, 6, 0),
            MARCH_TP_LORD_BACK => (14, 14, 14),
            MARCH_TYPE_SHELTER => (0, 0, 15),
            _ => (0, 0, 0),
        };
        return (state == MARCH_TO_OUT ? going : state == MARCH_TO_BACK ? returning : staying) is > 0 and var icon
            ? $"march_{icon}"
            : "";
    }

    [Callable]
    public void UpdateUI() => ShowQueue(JsonTree.Create("marchQueueInfo", World.marchQueueList));

    [Callable]
    public void ShowQueue(JsonTree marches)
    {
        var list = List("MarchList");
        var queue = marches.GetSubJsonTreeList("marchQueueInfo");
        // The list needs its rows before the loop below can index them.
        list.Resize(queue.Count);
        SetActive("noMarch", queue.Count == 0);
        SetText("MarchCount", $"{queue.Count}/{City.GetMarchLimit()}");
        foreach (var (index, entry) in queue.Index())
            ShowMarch(list[index].Object, new QueuedMarch(entry));
    }

    protected override void Draw()
    {
        World.ReqMarchQueueData();
        UpdateUI();
    }

    private void ShowMarch(SceneObject row, QueuedMarch march)
    {
        var (start, end, (k, x, y)) = (march.Entry.GetInt("sTime"), march.Entry.GetInt("eTime"), march.Target);
        row.SetActive("TimeProcess", end > Now);
        // Takes the remaining and the total time. A march from 100 to 160 seen at 130 gets 30 of
        // 60.
        if (end > Now)
            row.StartTimer(end - Now, end - start, UpdateUI);
        // Types and states without an icon fall back to "march_1".
        row.GetWidget<Sprite>("Icon")
            .SetSpriteName(GetIcon(march.Type, march.Phase) is { Length: > 0 } icon ? icon : "march_1");
        row.SetText("MarchStateLabel", Text(march.StateKey));
        // A sum of zero empties the soldiers' label and hides the "Detail" button.
        var soldiers = march.Entry.GetSubJsonTreeList("formation.soldier").Sum(kind => kind.GetInt("v"));
        row.SetText("UnionInfo", soldiers < 1 ? "" : Text("Watchtower_43", NumberFormat.Grouped(soldiers)));
        row.SetText("Target", march.TargetText);

        var (label, act) = GetMainButton(march);
        row.GetWidget<Button>("FuncBtn").SetText(act == null ? "" : Text(label));
        Bind("FuncBtn", act != null, act);
        Bind("Accelerate", march.Phase != MARCH_TO_STAY && march.Type != MARCH_TP_LORD_BACK,
            () => UISpeedMarch.Show(march.Id));
        Bind("Detail", soldiers > 0, () => UIMarchDetailInfo.ShowUI(march.Entry));
        Bind("GoTo", march.Type != MARCH_TYPE_SHELTER, () =>
        {
            // Worked out on each tap, so the map goes to where the army is then, not where it was
            // when the row was drawn.
            var cell = march.PositionAt(Now);
            GoTo(k, cell.X, cell.Y);
        });
        Bind("Target", true, () => GoTo(k, x, y));

        // Sets visibility and listener together on each draw, because what a button offers depends
        // on the march its row now shows.
        void Bind(string name, bool isShown, Action? handler)
        {
            row.SetActive(name, isShown);
            row.Need(name).SetListener(handler);
        }
    }

    /// <summary>
    /// Returns the label and the action of a row's main button. The action is null if the button is hidden.
    /// </summary>
    private (string Label, Action? Act) GetMainButton(QueuedMarch march)
    {
        // The tests below run in order: first the marches without a button, then a rally's leader,
        // then its other members, and last the plain recall.
        var (isStaying, isLeader) = (march.Phase == MARCH_TO_STAY, march.Entry.GetString("massCUid") == Lord.zubUID);
        // True for an army that leads a build, or helps where "dstUid" is the player. While it
        // stays at an alliance building, its button is hidden.
        var holdsBuilding = march.Type == MARCH_TP_BUILD_PUBLISH
            || march.Type == MARCH_TP_HELP && march.Entry.GetString("dstUid") == Lord.uidk;
        // A joined march counts as part of the rally only once it stays; before that it is treated
        // as an ordinary march.
        var isRally = march.Type == MARCH_TP_MASS_PUBLISH || march.Type == MARCH_TP_MASS_JOIN && isStaying;
        if (march.Phase == MARCH_TO_BACK || march.Type == MARCH_TP_MASS_JOIN && !isStaying && !GlobalManager.IS_NEW_MAP
            || isStaying
                && (march.TargetsAllianceBuilding
                    ? holdsBuilding : march is { Type: MARCH_TP_HELP, TargetType: MAP_TP.WONDER }))
            return ("", null);
        if (isRally && isLeader)
            return ("word_dissolution", () => Dissolve(march.RallyId));
        // Armies staying at an alliance building are left out, so they go on to the recall below.
        if (isRally && !(isStaying && march.TargetsAllianceBuilding))
            return ("word_details", () => UIRallyShow.Show(march.RallyId));
        // Only the label depends on the phase; Recall picks the request itself.
        return (isStaying ? "teleport_function_55" : "Maincity_77", Recall);

        void Recall()
        {
            march.Recall();
            // The list stays open for joined marches and for armies staying at an alliance
            // building.
            if (march.Type != MARCH_TP_MASS_JOIN && !(isStaying && march.TargetsAllianceBuilding))
                CloseUI();
        }
    }

    private static void Dissolve(string massId)
    {
        World.DissolveMass(massId);
        ShowMessage("rally_dissolved");
        // Tells the alliance screen to refresh what it shows about the rally.
        UIMgr.instance.OnEvent("StrongestUnionUI", "UpdataMessageInfo", new JsonTree());
    }
}
