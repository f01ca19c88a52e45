namespace Movra.Game;

/// <summary>
/// A square plot of an island. It has a yellow edge at the city's coast, and a red one while enemies hold the island.
/// </summary>
public sealed class XDiKuai : XSmartBehaviour, IClickReceiver
{
    /// <summary>Names of the walls. The edge at the first wall has the number 1.</summary>
    private static readonly string[] s_walls = ["leftWall", "forwardWall", "rightWall", "backWall"];

    private SceneObject huangbian => Object.Need("renderObj/huangbian");

    private SceneObject hongbian => Object.Need("renderObj/hongbian");

    public void ShowBian(string wallName, bool isShow) => ShowBian(Array.IndexOf(s_walls, wallName) + 1, isShow);

    /// <summary>Shows or hides the yellow edge with a number from 1 to 4.</summary>
    public void ShowBian(int index, bool isShow) => huangbian.Find(NumberFormat.ToInvariant(index))?.SetActive(isShow);

    public void ShowAllBian() => Array.ForEach(s_walls, wall => ShowBian(wall, true));

    public void HideAllBian() => Array.ForEach(s_walls, wall => ShowBian(wall, false));

    public void SetBianRedMaterial() => SetHostile(true);

    public void SetBianHuangMaterial() => SetHostile(false);

    public IEnumerator ShowFloatingUpEffect() => PlayOnce(Object.Need("renderObj/effect/floatingUp"));

    public IEnumerator ShowMergeEndEffect() => PlayOnce(Object.Need("renderObj/effect/mergeEffect"));

    public void OnClick() => OnClick3D(Object);

    public void OnClick3D(SceneObject obj) =>
        GlobalManager.instance.eventService.FireEvent(CommonEventName.ClickDiKuai,
            JsonTree.Create("idu", Object.Parent!.Parent!.Name));

    /// <summary>Shows an object until its particle effects have ended.</summary>
    internal static IEnumerator PlayOnce(SceneObject effect)
    {
        effect.SetActive(true);
        var systems = effect.GetComponentsInChildren<ParticleSystem>();
        systems.ForEach(static system => system.Restart());
        yield return Wait.Until(() => !systems.Exists(static system => system.IsAlive));
        effect.SetActive(false);
    }

    private void SetHostile(bool isHostile)
    {
        hongbian.SetActive(isHostile);
        huangbian.SetActive(!isHostile);
    }
}
