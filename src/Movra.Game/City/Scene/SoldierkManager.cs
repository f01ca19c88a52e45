namespace Movra.Game;

/// <summary>Plays a sound for new soldiers. In the flat city, they also march to the parade ground.</summary>
public class SoldierkManager : XSmartBehaviour
{
    private const int WalkerCount = 3;
    private const float WalkerInterval = 0.5f;
    private const float SectionSeconds = 1;

    private static readonly Route s_near = new([new(-403, 191), new(-305, 129), new(-556, -31)], [-9, 9]);

    /// <summary>The routes from the barracks to the parade ground, by the barracks' slots.</summary>
    private static readonly Dictionary<string, Route> s_routes = new()
    {
        ["41"] = s_near,
        ["42"] = new([new(-233, -13), new(-102, 33), new(-305, 129), new(-556, -31)], [1, -1, 9]),
        ["43"] = s_near,
        ["44"] = new([new(-59, 58), new(-102, 33), new(-305, 129), new(-556, -31)], [9, -1, 9]),
    };

    public static void CreateSoldierWalkAnim(string build_idu)
    {
        var type = GlobalManager.main_actor!.GetZubCityController().CurBuildingData(build_idu).GetString("build_id");
        UIMgr.instance.PlaySound($"sound/click_{type}_1", "Voice_Building_Task2");
        if (!UIMgr.instance.IsUIActive(UIMainCity.Screen) || !s_routes.TryGetValue(build_idu, out var route)
            || FramesOf(type) is not { } frames)
            return;
        var map = UIMgr.instance.GetUI(UIMainCity.Screen)!.NeedInChildren<XMainCityMap>();
        for (var i = 0; i < WalkerCount; i++)
        {
            map.DelayCall(i * WalkerInterval, _ => CreateWalker(map.xSubObject("scenePanel"), frames, route),
                "Error From SoldierkManager.CreateSoldierWalkAnim, ");
        }
    }

    private static string? FramesOf(string type) => type switch
    {
        EnumBuildName.Camp_infantry => "infantry_walk_",
        EnumBuildName.Camp_archer => "archery_walk_",
        EnumBuildName.Camp_cavalry => "cavalry_walk_",
        EnumBuildName.Camp_magic => "mage_walk_",
        _ => null,
    };

    private static void CreateWalker(SceneObject panel, string frames, Route route)
    {
        var walker = GlobalManager.CreateTemplate(panel, "walkAnim")!;
        walker.Layer = panel.Layer;
        walker.Transform.LocalPosition = new Vector3(route.Points[0], 0);
        walker.GetComponent<Sprite>().SetSpriteName(frames + "09");
        walker.Need<UISpriteAnimationEx>().Prefix = frames;
        ChangePath(walker, route, 1);
    }

    private static void ChangePath(SceneObject go, Route route, int index)
    {
        if (index >= route.Points.Length)
        {
            Destroy(go);
            return;
        }
        var frame = route.Frames[index - 1];
        go.Need<Sprite>().Flip = frame < 0 ? SpriteFlip.Horizontal : default;
        go.Need<UISpriteAnimationEx>().startIndex = Math.Abs(frame);
        Tween.LocalPosition(go, new Vector3(route.Points[index], 0), SectionSeconds).Ease(Easing.Linear)
            .Then(() => ChangePath(go, route, index + 1));
    }

    /// <param name="Frames">First frame of the walking animation on each part of the route. Negative frames are
    /// mirrored.</param>
    private sealed record Route(Vector2[] Points, int[] Frames);
}
