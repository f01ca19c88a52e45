namespace Movra.Game;

/// <summary>
/// Plays a sound for new soldiers. If the city's flat map is open, also shows them marching to the parade ground.
/// </summary>
public class SoldierkManager : XSmartBehaviour
{
    private const int WalkerCount = 3;
    private const float WalkerInterval = 0.5f;
    private const float SectionSeconds = 1;

    private static readonly Route s_nearRoute = new([new(-403, 191), new(-305, 129), new(-556, -31)], [-9, 9]);

    /// <summary>The routes to the parade ground, by the slot id of the barracks.</summary>
    private static readonly Dictionary<string, Route> s_routes = new()
    {
        ["41"] = s_nearRoute,
        ["42"] = new([new(-233, -13), new(-102, 33), new(-305, 129), new(-556, -31)], [1, -1, 9]),
        ["43"] = s_nearRoute,
        ["44"] = new([new(-59, 58), new(-102, 33), new(-305, 129), new(-556, -31)], [9, -1, 9]),
    };

    public static void CreateSoldierWalkAnim(string slotId)
    {
        var type = GlobalManager.main_actor!.GetZubCityController().CurBuildingData(slotId).GetString("build_id");
        UIMgr.instance.PlaySound($"sound/click_{type}_1", "Voice_Building_Task2");
        if (!UIMgr.instance.IsUIActive(UIMainCity.Screen) || !s_routes.TryGetValue(slotId, out var route)
            || GetFramePrefix(type) is not { } framePrefix)
            return;
        var map = UIMgr.instance.GetUI(UIMainCity.Screen)!.NeedInChildren<XMainCityMap>();
        for (var i = 0; i < WalkerCount; i++)
        {
            map.DelayCall(i * WalkerInterval, _ => CreateWalker(map.xSubObject("scenePanel"), framePrefix, route),
                "Error From SoldierkManager.CreateSoldierWalkAnim, ");
        }
    }

    private static string? GetFramePrefix(string type) => type switch
    {
        EnumBuildName.Camp_infantry => "infantry_walk_",
        EnumBuildName.Camp_archer => "archery_walk_",
        EnumBuildName.Camp_cavalry => "cavalry_walk_",
        EnumBuildName.Camp_magic => "mage_walk_",
        _ => null,
    };

    private static void CreateWalker(SceneObject panel, string framePrefix, Route route)
    {
        var walker = GlobalManager.CreateTemplate(panel, "walkAnim")!;
        walker.Layer = panel.Layer;
        walker.Transform.LocalPosition = new Vector3(route.Points[0], 0);
        walker.GetComponent<Sprite>().SetSpriteName(framePrefix + "09");
        walker.Need<UISpriteAnimationEx>().Prefix = framePrefix;
        ChangePath(walker, route, 1);
    }

    private static void ChangePath(SceneObject walker, Route route, int index)
    {
        if (index >= route.Points.Length)
        {
            Destroy(walker);
            return;
        }
        var firstFrame = route.Frames[index - 1];
        walker.Need<Sprite>().Flip = firstFrame < 0 ? SpriteFlip.Horizontal : default;
        walker.Need<UISpriteAnimationEx>().startIndex = Math.Abs(firstFrame);
        Tween.LocalPosition(walker, new Vector3(route.Points[index], 0), SectionSeconds).Ease(Easing.Linear)
            .Then(() => ChangePath(walker, route, index + 1));
    }

    /// <param name="Frames">First frame of the walking animation for each section of the route. A negative number
    /// mirrors the figure.</param>
    private sealed record Route(Vector2[] Points, int[] Frames);
}
