using System.Text.Json.Nodes;

namespace Movra.Server;

// Presets of heroes and troops for marches.
internal sealed partial class HeroAction
{
    private const int MaxPresets = 10;
    private const int MaxPresetNameLength = 20;

    private JsonObject Presets => Player.ServerData.GetOrAdd("march_presets");

    /// <summary>Returns the presets, the distance to a target and, for a resource, the gathering rate.</summary>
    public void heroMarchList()
    {
        ReportPresets();
        var target =
            Player.Place with { X = Form.Int("x", 0, Terrain.Width), Y = Form.Int("y", 0, Terrain.Height) };
        Reply["distance"] = Routes.Distance(Tx, Player.Place, target);
        if (Tx.Cells.At(target) is { Kind: CellKind.Resource } field)
            Reply["collectSpeed"] = GatherMarch.GetAmountPerSecond(Player, Army.None, field);
    }

    public void setHeroMarchProfile()
    {
        var (preset, lord) = (Form.Int("id", 1, MaxPresets), Form.Id("lord"));
        foreach (var presetKey in (ReadOnlySpan<string>)["heroMarchProfile", "soliderMarchProfile", "lordMarchProfile"])
            Presets.Drop($"{presetKey}.{preset}");
        if (Form.Int("isClear") == 0)
        {
            var heroes = (Form.Tree("heroList") as JsonArray ?? []).Select(id => Player.GetHero($"{id}").Id)
                .Distinct().ToList();
            var soldiers = RequestedCounts("soliderList");
            if (soldiers.Any(kind => !Tables["soldier"].ContainsKey(kind.Id)))
                throw RefusalException.Impossible();
            Presets.Set($"heroMarchProfile.{preset}", new JsonArray([.. heroes.Select(id => (JsonNode)id)]));
            Presets.Set($"soliderMarchProfile.{preset}", soldiers.ToTree());
            if (heroes.Contains(lord))
                Presets.Set($"lordMarchProfile.{preset}", lord);
        }
        else
        {
            Presets.Drop($"marchProfileName.{preset}");
        }
        ReportPresets();
    }

    public void setMarchProfileName()
    {
        var name = Form.Text("name").Trim();
        if (name.Length is 0 or > MaxPresetNameLength || !ActionForm.IsPlain(name))
            throw RefusalException.Impossible();
        Presets.Set($"marchProfileName.{Form.Int("id", 1, MaxPresets)}", name);
    }

    private void ReportPresets()
    {
        Reply.Merge(Presets);
        foreach (var hero in Player.Heroes)
            Reply.Set($"hero_list.{hero.Id}.march", hero.Record.Int("march"));
    }
}
