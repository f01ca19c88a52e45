namespace Movra.Game;

/// <summary>
/// Shows the land that an alliance building would claim while the player chooses its position. All of the land is red
/// if the alliance can't build there.
/// </summary>
public sealed class XMapBuild : MapPart
{
    private static readonly Vector2[] s_corners = [new(-1, 0), new(0, 1), new(1, 0), new(0, -1)];

    private JsonTree buildInfo = JsonTree.Empty;

    public BuildError error { get; private set; }

    /// <summary>Sets the type of building to show.</summary>
    public void Info(MAP_TP type, ResType resType)
    {
        ShowSprite("res", StringPool.Get(MapMgr.instance.GetTileIdByBuildType(type, (int)resType)));
        buildInfo = WorldController.GetUnionBuildCfg(type, resType) ?? JsonTree.Empty;
        var reach = new Vector2(XMapBlock.BLOCK_WIDTH, XMapBlock.BLOCK_HEIGHT) * (buildInfo.GetInt("size") + 0.5f);
        if (!MapMgr.instance.GetAncientHonorColour(StringPool.Get(World.GetAncientUnifiedColorId()),
            out var colour, false))
            colour = MapMgr.instance.flagColor.GetValueOrDefault(
                Player.GetPropController().GetString("group.g_img"), new(0.5f, 0.5f, 0.5f));
        for (var i = 0; i < s_corners.Length; i++)
        {
            var edge = Child<Sprite>(StringPool.Get(i + 1));
            edge.Stretch(s_corners[i] * reach, s_corners[(i + 1) % s_corners.Length] * reach);
            edge.Color = colour;
        }
        (Child<Sprite>("bg").Width, Child<Sprite>("bg").Height) = ((int)(2 * reach.X), (int)(2 * reach.Y));
    }

    public override void SetPos(int x, int y)
    {
        base.SetPos(x, y);
        error = World.CheckBuild(x, y, buildInfo);
        Show("bg", error != BuildError.Normal);
    }
}
