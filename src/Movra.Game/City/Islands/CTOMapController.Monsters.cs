namespace Movra.Game;

// The monsters on the island that can be conquered next. They are created once, and later moved to the next island.
public partial class CTOMapController
{
    private const int MAX_NPC = 3;
    private const float StandHeight = 0.1f;

    private readonly List<SceneObject> listNPC = [];

    /// <summary>Shows up to three monsters that walk about on an island.</summary>
    public void CreateSpecialMonster(SceneObject islandObject)
    {
        if (GlobalManager.instance.currentState is not CtoCityState { aPlayerFormation: not null } city)
            return;
        var island = islandObject.Need<XMapIdu>();
        var points = island.finalPoint.GetSubObjects()
            .Select(point => point.GetPosition() with { Y = StandHeight }).ToArray();
        GlobalManager.random.Shuffle(points);
        Object.Need("other/Ways").SetPosition(island.fireBtnPoint.GetPosition() with { Y = 0 });
        listNPC.RemoveAll(static monster => monster == null);
        while (listNPC.Count < Math.Min(points.Length, MAX_NPC)
            && CreateMonster(city, points[listNPC.Count]) is { } newMonster)
            listNPC.Add(newMonster);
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

    private static SceneObject? CreateMonster(CtoCityState city, Vector3 position)
    {
        if (city.CreateUnit(JsonTree.Create("id", "npc", "level", CtoCityState.MonsterLevel), position,
            isOwn: true) is not { } monster)
            return null;
        // Treat a tap on a monster as a tap on its island.
        monster.CheckAddComponent<XClickObject3D>().CallBack =
            _ => Events.FireEvent(
                CommonEventName.ClickDiKuai, JsonTree.Create("idu", IslandStates.NextConquerableIsland));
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
