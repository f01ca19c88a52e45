namespace Movra.Game;

/// <summary>Shows a skirmish on a floating island while the island is pulled in.</summary>
public sealed class PiaoDaoAutoFireController : XActorBehaviour
{
    protected override void OnStart()
    {
        var events = GlobalManager.instance.eventService;
        events.SetEventListener(CommonEventName.PiaoDaoAutoFireSummon, this, OnPiaoDaoAutoFireSummon);
        events.SetEventListener(CommonEventName.AdjustAutoFireSoldierPos, this, OnAdjustAutoFireSoldierPos);
        events.SetEventListener("PiaoDaoHeBingEnd", this, OnPiaoDaoHeBingEnd);
    }

    /// <summary>
    /// Returns the position markers on the island that the event's "id" names, and the parent objects of the player's
    /// and the enemy's units. Returns null if the island or its markers don't exist.
    /// </summary>
    private static (SceneObject Markers, SceneObject OwnUnits, SceneObject EnemyUnits)? FindSkirmish(XEvent e) =>
        e.ps.GetString("id") is { Length: > 0 } id && CTOMapController.Current?.GetMapIduObj(id) is { } island
        && island.FindDeep("autoFire/" + id) is { } markers
            ? (markers, markers.Need("aChildren"), island.Need("autoFireNode"))
            : null;

    private static void Summon(CtoCityState city, string id, SceneObject markers, SceneObject parent, bool isOwn)
    {
        foreach (var (index, marker) in markers.GetSubObjects().Index())
        {
            if (city.CreateFighter(id, marker.GetPosition(), isOwn) is not { } unit)
                continue;
            unit.Name = NumberFormat.ToInvariant(index);
            unit.SetParent(parent);
            unit.SetPosition(marker.GetPosition());
            unit.GetEventController().SetEventListener("die", unit.FindPropController(), city.OnDie);
        }
    }

    private static void OnPiaoDaoAutoFireSummon(XEvent e)
    {
        if (!UIMain.inCity || FindSkirmish(e) is not var (markers, ownUnits, enemyUnits)
            || GlobalManager.instance.currentState is not CtoCityState city)
            return;
        Summon(city, "guochang_monster_1", markers.Need("a"), ownUnits, isOwn: true);
        Summon(city, "guochang_monster_2", markers.Need("b"), enemyUnits, isOwn: false);
    }

    private static void OnAdjustAutoFireSoldierPos(XEvent e)
    {
        if (!UIMain.inCity || FindSkirmish(e) is not var (markers, ownUnits, _))
            return;
        foreach (var unit in ownUnits.GetSubObjects())
            if (markers.Find("aTargetPos/" + unit.Name) is { } target)
                unit.SetPosition(target.GetPosition());
    }

    // Removes the units when the island has docked, even while the world map is shown. Otherwise they would fight
    // forever.
    private static void OnPiaoDaoHeBingEnd(XEvent e)
    {
        if (FindSkirmish(e) is not var (_, ownUnits, enemyUnits)
            || GlobalManager.instance.currentState is not CtoCityState city)
            return;
        foreach (var unit in ownUnits.GetSubObjects().Concat(enemyUnits.GetSubObjects()))
        {
            city.aPlayerFormation!.RemoveHero(unit);
            city.bPlayerFormation!.RemoveHero(unit);
            EngineObject.Destroy(unit);
        }
    }
}
