namespace Movra.Game;

/// <summary>Grows trees on land that belongs to the city. Felled trees grow again after some time.</summary>
public class ResSpawnMgr : Component
{
    private const float refreshCD = 600;

    private static readonly string[] treeIds = ["green_tree", "blue_tree", "red_tree"];

    private readonly Dictionary<(string Island, int Index), ResSpawnPoint> mapRes = [];
    private readonly List<Grove> m_groves = [];
    private SceneObject? m_city;

    /// <summary>
    /// Returns the key, in the table "monster", of the resource that grows at a marker. Empty if nothing grows there.
    /// </summary>
    public static string GetResID(TreeSpawnPos.enResType type, int lv) =>
        type == TreeSpawnPos.enResType.Tree ? treeIds[lv - 1] : "";

    public ResSpawnPoint GetResSpawnPoint(string id, int index)
    {
        if (!mapRes.TryGetValue((id, index), out var point))
            mapRes[(id, index)] = point = new ResSpawnPoint();
        return point;
    }

    /// <summary>Grows trees at the empty points where the waiting time is over.</summary>
    public void CheckRefreshRes()
    {
        if (m_city == null)
            FindGroves();
        foreach (var grove in m_groves)
        {
            if (!grove.IsMainland && CTOMapController.Current?.IsPartOfCity(grove.Id) != true)
                continue;
            for (var i = 0; i < grove.Markers.Count; i++)
                if (GetResSpawnPoint(grove.Id, i) is var point && point.go == null && point.cd <= Time.Now)
                    Grow(grove, i, point);
        }
    }

    private void FindGroves()
    {
        m_groves.Clear();
        if ((m_city = GameHost.Current.Scenes.Find("City")) == null)
            return;
        foreach (var row in ConfigManager.GetConfig("city_res")?.Values.OfType<JsonTree>() ?? [])
        {
            var (id, level) = (row.GetString("id"), row.GetInt("res_lv"));
            if (level < 1 || level > treeIds.Length)
                Log.Error($"city_res {id} has no trees of level {level}");
            else if (GameHost.Current.Scenes.Find("TreeSpawnPoint/" + id) is { } group)
                m_groves.Add(
                    new Grove(id, level, row.GetBool("mainland"), group.GetComponentsInChildren<TreeSpawnPos>()));
        }
    }

    private void Grow(Grove grove, int index, ResSpawnPoint point)
    {
        var marker = grove.Markers[index];
        if (GetResID(marker.type, grove.Level) is not { Length: > 0 } id
            || GlobalManager.instance.currentState is not CtoCityState city)
            return;
        point.go = city.CreateUnit(
            JsonTree.Create("id", id, "mapID", grove.Id, "resIndex", index),
            marker.Transform.Position with { Y = 0 }, false);
        if (point.go == null)
            StartCooldown(point);
        else
            point.go.GetEventController().SetEventListener("die", this, _ => StartCooldown(point));
    }

    private static void StartCooldown(ResSpawnPoint point) => (point.go, point.cd) = (null, Time.Now + refreshCD);

    public sealed class ResSpawnPoint
    {
        /// <summary>The time from which a new tree can grow here.</summary>
        public double cd { get; set; }

        /// <summary>The tree that grows here, or null.</summary>
        public SceneObject? go { get; set; }
    }

    private sealed record Grove(string Id, int Level, bool IsMainland, List<TreeSpawnPos> Markers);
}
