namespace Movra.Game;

// What a battle needs is brought before it starts: nothing is read in the middle of a fight.
public partial class ResourceManager
{
    private WaitForPreLoadAssets? m_preLoadAsync;

    public bool isPreloading { get; private set; }

    /// <summary>A step routine that brings models, effects and sounds of some units.</summary>
    /// <param name="beforeBattlePreload">Only an early start: does nothing while another one runs.</param>
    public IEnumerator PreloadAsync(List<JsonTree> xoDatas, bool beforeBattlePreload)
    {
        if (isPreloading && beforeBattlePreload)
            yield break;
        isPreloading = true;
        try
        {
            var set = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
            foreach (var unit in xoDatas)
            {
                set.TryAdd(unit.GetString("res_path"), WaitForLoadLevel.enProloadTypes.Template);
                PreloadController.GetPreLoadSkillFxResources(set, unit);
                AnimationController.GetPreLoadResources(set);
            }
            set[ConfigManager.misc.GetString("bgm_battle")] = WaitForLoadLevel.enProloadTypes.AudioClip;
            AvatarController.GetPreLoadResource(set, xoDatas.Count);
            HudMgr.GetPreLoadResource(set);
            ObjectBuilder.GetPreLoadResource(set);
            set.Remove("");
            // What the last battle needed may go now.
            if (m_preLoadAsync is { isLoadOver: true } last)
                last.Dispose();
            m_preLoadAsync = new WaitForPreLoadAssets(set);
            ScheduleWaitForRequest(m_preLoadAsync);
            if (!m_preLoadAsync.isLoadOver)
                yield return m_preLoadAsync;
        }
        finally
        {
            isPreloading = false;
        }
    }
}
