namespace Movra.Game;

/// <summary>
/// Lets a designer change the strength of the monsters. The change also applies to other levels, until this screen is
/// opened again.
/// </summary>
[RequiresChild("Attack/Value", typeof(TextInput))]
[RequiresChild("MaxHp/Value", typeof(TextInput))]
public class UILevelDebug : CampaignScreen
{
    private const float Step = 0.1f;

    public UILevelDebug() => (modal, m_clickThrough) = (MODAL_TYPE.NONE, true);

    private static JsonTree TestFactors => Campaign.levelDebugWaveFactor;

    public static void ShowUI(string levelID) =>
        UIMgr.instance.ShowUI("LevelDebugUI", JsonTree.Create("levelID", levelID));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var level = xLabel("CurrentLevelID").Text = e.ps.GetString("levelID");
        var wave = SpawnMgr.instance.GetSpawnList(
            MainlineController.GetLevelCfg(level)?.GetString("spawn_id") ?? "", 0);
        TestFactors.Clear();
        BindInput("Attack", "attack", wave?.monster_factor);
        BindInput("MaxHp", "max_hp", wave?.monster_factor);
    }

    private static void SetFactor(string propName, TextInput input, float factor)
    {
        TestFactors.SetFloat(propName, factor);
        input.Text = factor.ToString("f2", CultureInfo.InvariantCulture);
    }

    private void BindInput(string rowName, string propName, JsonTree? waveFactors)
    {
        var input = xWidget<TextInput>(rowName + "/Value");
        SetFactor(propName, input, waveFactors?.GetFloat(propName) ?? 0);
        xLabel(rowName + "/Current").Text = input.Text;
        OnTap(rowName + "/Plus", () => SetFactor(propName, input, TestFactors.GetFloat(propName) + Step));
        OnTap(rowName + "/Sub", () => SetFactor(propName, input, TestFactors.GetFloat(propName) - Step));
        input.Handlers.Clear();
        input.Handlers.Add(text =>
        {
            if (float.TryParse(text, CultureInfo.InvariantCulture, out var factor))
                TestFactors.SetFloat(propName, factor);
        });
    }
}
