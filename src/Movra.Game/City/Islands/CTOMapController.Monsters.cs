namespace Movra.Game;

// The monsters on the island that can be conquered next. They are created once and then moved from island to island.
public partial class CTOMapController
{
    private const int MAX_NPC = 3;
    private const float StandHeight = 0.1f;

    private readonly List<SceneObject> listNPC = [];

    public void CreateSpecialMonster(SceneObject mapIduObj)
    {
        if (GlobalManager.instance.currentState is not CtoCityState { aPlayerFormation: not null } city)
            return;
        var island = mapIduObj.Need<XMapIdu>();
        var points = island.finalPoint.GetSubObjects()
            .Select(point => point.GetPosition() with { Y = StandHeight }).ToArray();
        GlobalManager.random.Shuffle(points);
        Object.Need("other/Ways").SetPosition(island.fireBtnPoint.GetPosition() with { Y = 0 });
        listNPC.RemoveAll(static monster => monster == null);
        while (listNPC.Count < Math.Min(points.Length, MAX_NPC)
            && CreateMonster(city, points[listNPC.Count]) is { } made)
            listNPC.Add(made);
        foreach (var (index, monster) in listNPC.Index())
        {
            monster.SetActive(index < points.Length);
            if (index >= points.Length)
                continue;
            monster.GetBehaviorController().GotoState("RandomMoveIdle", true, false, null);
            monster.SetPosition(points[index]);
        }
        CheckWall();
    }

    private static SceneObject? CreateMonster(CtoCityState city, Vector3 place)
    {
        if (city.CreateUnit(JsonTree.Create("id", "npc", "level", CtoCityState.MonsterLevel), place,
            isOwn: true) is not { } monster)
            return null;
        // A tap on a monster counts as a tap on its island.
        monster.CheckAddComponent<XClickObject3D>().CallBack =
            _ => Events.FireEvent(CommonEventName.ClickDiKuai, JsonTree.Create("idu", Data.WaitingIsland));
        return monster;
    }

    private void HideSpecialMonsters()
    {
        foreach (var monster in listNPC.Where(static monster => monster != null))
            monster.SetActive(false);
    }

    private void OnCreateNPCMonster(XEvent e)
    {
        if (e.ps.GetSceneObject("mapIduObj") is { } island)
            CreateSpecialMonster(island);
    }
}
