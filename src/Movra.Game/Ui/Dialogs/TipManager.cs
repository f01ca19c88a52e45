namespace Movra.Game;

/// <summary>Picks a tip at random: first a category by its weight, then one of its tips.</summary>
public class TipManager : XSmartBehaviour
{
    private readonly Dictionary<string, List<JsonTree>> m_tipMap = [];
    private int m_totalWeight;

    public static TipManager? instance { get; private set; }

    public void Init()
    {
        m_tipMap.Clear();
        m_totalWeight = GetRows("tip_category").Sum(row => row.GetInt("prob"));
        foreach (var row in GetRows("tip"))
        {
            var type = row.GetString("t_type");
            if (!m_tipMap.TryGetValue(type, out var tips))
                m_tipMap.Add(type, tips = []);
            tips.Add(row);
        }
        m_tipMap["3"] = GetRows("soul_equip").Select(row => CreateTip(row, "3")).ToList();
        m_tipMap["4"] = GetRows("item").Where(row => row.GetString("quality") is "4" or "6" or "8")
            .Select(row => CreateTip(row, "4")).ToList();
    }

    public JsonTree? SelectOneTip()
    {
        try
        {
            var roll = GlobalManager.GetRandomRangeInt(0, m_totalWeight - 1);
            var weightSum = 0;
            var rows = GetRows("tip_category").ToList();
            var category = rows.Find(row => roll < (weightSum += row.GetInt("prob"))) ?? rows.LastOrDefault();
            if (category is null || !m_tipMap.TryGetValue(category.GetString("t_type"), out var tips)
                || tips.Count == 0)
                return null;
            return tips[GlobalManager.GetRandomRangeInt(0, tips.Count - 1)];
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return null;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }

    private static IEnumerable<JsonTree> GetRows(string table) =>
        (ConfigManager.GetConfig(table) ?? JsonTree.Empty).Select(row => row.Value).OfType<JsonTree>();

    /// <summary>Creates a tip with the given type. All other values come from the table row.</summary>
    private static JsonTree CreateTip(JsonTree row, string type) => new() { prototype = row, ["t_type"] = type };
}
