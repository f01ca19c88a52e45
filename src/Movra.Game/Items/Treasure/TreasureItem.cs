namespace Movra.Game;

/// <summary>The crystal hall in the city. A bubble stands over it while there are crystals to set or compose.</summary>
public sealed class TreasureItem : SceneItem
{
    private const string Node = "crystal";

    private static GuideController Marks => GlobalManager.main_actor!.GetGuideController()!;

    public override void SetBuild(JsonTree? data)
    {
        base.SetBuild(data);
        ShowRedMark();
    }

    public override void ShowMenuBtn() => UITreasure.Show(null);

    protected override void OnStart()
    {
        base.OnStart();
        Marks.SetEventListener(Node, this, _ => ShowRedMark());
        ShowRedMark();
    }

    private void ShowRedMark()
    {
        if (ui_target?.Find("goods/TipBg") is not { } bubble)
            return;
        bubble.SetActive(Marks.IsNeedHandle(Node));
        bubble.SetListener(ShowMenuBtn);
    }
}
