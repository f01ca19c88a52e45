namespace Movra.Game;

/// <summary>
/// Lets a designer change the strength of the monsters. The change also applies to all levels fought later.
/// </summary>
[RequiresChild("Attack/Value", typeof(TextInput))]
[RequiresChild("MaxHp/Value", typeof(TextInput))]
public class UILevelDebug : CampaignScreen
{
    private const float Step = 0.1f;

    public UILevelDebug() => (modal, m_clickThrough) = (MODAL_TYPE.NONE, true);

    private static JsonTree Factors => Campaign.levelDebugWaveFactor;

    public static void ShowUI(string levelID) =>
        UIMgr.instance.ShowUI("LevelDebugUI", JsonTree.Create("levelID", levelID));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var level = xLabel("CurrentLevelID").Text = e.ps.GetString("levelID");
        var wave = SpawnMgr.instance.GetSpawnList(
            MainlineController.GetLevelCfg(level)?.GetString("spawn_id") ?? "", 0);
        Factors.Clear();
        Bind("Attack", "attack", wave?.monster_factor);
        Bind("MaxHp", "max_hp", wave?.monster_factor);
    }

    private static void SetFactor(string propName, TextInput input, float factor)
    {
        Factors.SetFloat(propName, factor);
        input.Text = factor.ToString("f2", CultureInfo.InvariantCulture);
    }

    private void Bind(string row, string propName, JsonTree? own)
    {
        var input = xWidget<TextInput>(row + "/Value");
        SetFactor(propName, input, own?.GetFloat(propName) ?? 0);
        xLabel(row + "/Current").Text = input.Text;
        OnTap(row + "/Plus", () => SetFactor(propName, input, Factors.GetFloat(propName) + Step));
        OnTap(row + "/Sub", () => SetFactor(propName, input, Factors.GetFloat(propName) - Step));
        input.Handlers.Clear();
        input.Handlers.Add(text =>
        {
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var typed))
                Factors.SetFloat(propName, typed);
        });
    }
}
