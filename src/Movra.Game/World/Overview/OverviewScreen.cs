namespace Movra.Game;

/// <summary>
/// Base of the screens that show a whole kingdom on the picture "MapCollider". The picture's origin is its upper left
/// corner.
/// </summary>
public abstract class OverviewScreen : PlayerScreen
{
    protected const int mapWidth = 262, mapHeight = 1036;

    private const int ZoneCount = 7;

    protected static JsonTree? Wonders =>
        ConfigManager.GetConfig(GlobalManager.IS_ANCIENT ? "ancient_wonder_coordinate" : "kelda_wonder_coordinate");

    protected static JsonTree? MineSites =>
        ConfigManager.GetConfig(GlobalManager.IS_ANCIENT ? "ancient_map_coordinate" : "map_coordinate");

    protected Picture mapCollider => field ??= xWidget<Picture>("MapCollider");

    protected float gridW => (float)mapCollider.Width / mapWidth;

    protected float gridH => (float)mapCollider.Height / mapHeight * 2;

    public virtual Vector2 GetPicturePoint(int x, int y)
    {
        MapMgr.GetIsometricDisplayCoord(x, y, out var isoX, out var isoY);
        return new Vector2((int)(gridW * isoX + (isoY & 1) * gridW / 2), -(int)(gridH * isoY / 2));
    }

    protected static (int X, int Y) CellOf(JsonTree row) => (row.GetInt("pos.x"), row.GetInt("pos.y"));

    protected static string GetRankSprite(int rank) => $"MiniMapR{(rank == 1 ? 1 : rank - 4)}";

    /// <summary>Shows the land of the current map, or one of its islands.</summary>
    protected static void ShowLand(Picture picture, int island = 0) =>
        picture.Texture = ResourceManager.Load<Texture>(
            $"texture/map/{MapMgr.CurrentTileFile}{(island > 0 ? $"_{island}" : "")}");

    protected void RemoveMarkers(string layer)
    {
        foreach (var marker in xSubObject(layer).GetSubObjects().ToList())
            Remove(marker);
    }

    /// <summary>
    /// Removes a marker. It is destroyed only at the end of the frame, so its name is cleared to keep it from being
    /// found.
    /// </summary>
    protected static void Remove(SceneObject marker)
    {
        marker.Name = "";
        marker.SetActive(false);
        Destroy(marker);
    }

    protected void MoveToCell(SceneObject marker, (int X, int Y) cell) =>
        marker.Transform.LocalPosition = new Vector3(GetPicturePoint(cell.X, cell.Y), 0);

    /// <summary>
    /// Adds a copy of a hidden template at a cell. If the copy is a button, a tap on it moves the world map to the
    /// cell.
    /// </summary>
    protected SceneObject AddMarker(string template, string layer, string name, (int X, int Y) cell)
    {
        var marker = xSubObject(template).Clone(xSubObject(layer));
        marker.Name = name;
        marker.SetActive(true);
        MoveToCell(marker, cell);
        marker.GetComponent<Button>()?.SetListener(() => JumpTo(cell.X, cell.Y));
        return marker;
    }

    protected SceneObject AddBuildingMarker(string layer, string name, (int X, int Y) cell, string image, float scale,
        string text = "")
    {
        var marker = AddMarker("wonder_item", layer, name, cell);
        var build = marker.GetWidget<Sprite>("build");
        build.Image = image;
        build.ResizeToImage();
        build.Object.SetScale(scale);
        marker.GetWidget<Label>("lbl").Text = text;
        return marker;
    }

    protected void AddMemberMarkers(string layer, JsonTree? ranks)
    {
        RemoveMarkers(layer);
        foreach (var rank in (ranks?.Keys ?? []).Order(StringComparer.Ordinal))
            foreach (var entry in ranks!.GetObjectList(rank).OfType<System.Collections.IList>())
                if (entry.Cast<object>().Select(Number).ToArray() is [var k, var x, var y] && k == PlayerInfo.k)
                    AddMarker("player_item", layer, rank, (x, y)).Need<Sprite>().Image = GetRankSprite(Number(rank));

        static int Number(object value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Draws a frame for each level of resources, around the area where resources can have this level.
    /// </summary>
    protected void DrawResourceZones()
    {
        RemoveMarkers("resourceLocation");
        for (var level = 1; level <= ZoneCount; level++)
        {
            var row = ConfigManager.Row("kelda_resource_coordinate", StringPool.Get(level));
            var corner = (row.GetInt("1.0"), row.GetInt("1.1"));
            var size =
                GetPicturePoint(row.GetInt("3.2"), row.GetInt("3.3")) - GetPicturePoint(corner.Item1, corner.Item2);
            var zone = AddMarker("zone_item", "resourceLocation", StringPool.Get(level), corner).Need<Widget>();
            (zone.Width, zone.Height) = ((int)MathF.Round(size.X), (int)MathF.Round(-size.Y));
            zone.Object.GetWidget<Label>("rice").Text = $"Lv.{level}";
        }
    }

    protected void BindControls(Action<Vector2> onLandTapped)
    {
        EventListener.GetOrAdd(mapCollider.Object).Click = _ =>
        {
            if (PointerEvents.Current.TryProject(mapCollider.Object, out var point))
                onLandTapped(point);
        };
        OnTap("filter", UIBookMarkShow.Show);
        OnTap("myPosition", () => JumpTo(PlayerInfo.x, PlayerInfo.y));
        OnTap("WORLD_ENTRANCE", UIEarthWorld.Show);
    }

    protected void ShowPositions((int X, int Y) viewed)
    {
        ShowLand(mapCollider);
        MoveToCell(xSubObject("curPosition"), viewed);
        MoveToCell(xSubObject("myPosition"), (PlayerInfo.x, PlayerInfo.y));
        SetActive("myPosition", !PlayerInfo.isCrossServer);
        SetActive("WORLD_ENTRANCE",
            Store.GetInt("actAuthority.earth") == 1
                && Player.Need<FeatureController>().CheckFeatureIsUnlock("WORLD_ENTRANCE"));
    }

    /// <summary>
    /// Shows a countdown to the wonder war. Shows the text <paramref name="openKey"/> instead if the war is open or
    /// there is no prefix.
    /// </summary>
    protected void ShowTip(string? prefix, int openTime, string openKey = "Maincity_1_88")
    {
        var tip = xWidget<XCountdown>("tip");
        tip.StopCountDown();
        tip.before_string = prefix;
        if (prefix is not null && openTime > Now)
            tip.StartCountdown(openTime - Now, XCountdown.MODE.D_H_M_S, () => SetText("tip", Text(openKey)),
                isResetLabelColor: false);
        else
            SetText("tip", Text(openKey));
    }

    protected void JumpTo(int x, int y)
    {
        UIMgr.instance.OnEvent(UIWorldMap.Screen, "OnScrollTo", JsonTree.Create("x", x, "y", y));
        CloseUI();
    }
}
