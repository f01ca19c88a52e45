using static Movra.Game.LoverController;

namespace Movra.Game;

/// <summary>
/// One skill of a companion. A tap trains it by one step; holding the button trains several steps in one request.
/// </summary>
public class UILoverSkillItem : XUIBehaviour
{
    private const float TapCountSeconds = 5;
    private const int TapsForHint = 3;

    private UILoverSkill xui = null!;
    private string LoverId = "", skillId = "";
    private float curV;
    private double _lastClickTime;
    private int maxV, itemNum, hasD4, _clickCount;

    private XHoldOnEx HoldDetector => Object.GetComponentInParent<XHoldOnEx>()!;

    public void SetInfo(string loverId, JsonTree entry, UILoverSkill screen)
    {
        var skill = GetLastPair(entry);
        var lovers = Instance;
        (xui, LoverId, skillId) = (screen, loverId, skill.id);
        var state = lovers.GetGirlSkillInfo(loverId, skillId);
        var isUnlocked = lovers.Lover(loverId).GetInt("D2") >= skill.count;
        var level = isUnlocked ? state.GetInt("lv") : 1;
        var (current, next) = (GetSkillCfg(skillId, level)!, GetSkillCfg(skillId, level + 1));
        var advance = GetSkillUpgradeRow(current);
        var canImprove = isUnlocked && next is not null;
        curV = state.GetFloat("culture");
        maxV = advance.GetInt("train");
        var cost = GetLastPair(advance.SubTree(curV < maxV ? "train_consume" : "need_talent"));
        itemNum = cost.count;

        Object.SetText("skillName",
            $"{Localization.Get(current.GetString("skill_name"))}{Localization.Get("Lv_tips")}{level}");
        Object.SetText("curValue",
            $"{GetBuffName(current)} [09AC01]{(canImprove
                ? GetBuffValue(current, next, curV / maxV) : GetBuffValue(current))}[-]");
        Object.SetText("nextValue", $"{Localization.Get("lover_40")}[09AC01]{GetBuffValue(next)}[-]");
        Object.SetText("state", isUnlocked
            ? Localization.Get("word_maxLevel") : Localization.Get("marriage_8") + skill.count);
        Object.SetActive("nextValue", next is not null);
        Object.SetActive("resetBtn", isUnlocked && lovers.GetSkillResetTimes(loverId, skillId) == 0);
        Object.SetActive("state", !canImprove);
        Object.SetActive("btn", canImprove);
        Object.SetActive("progress", canImprove);
        if (!canImprove)
            return;
        SetProgress(curV, maxV);
        var button = xSubObject("btn");
        button.SetText("Text", Localization.Get(curV < maxV ? "lover_practise" : "lover_level_up"));
        button.SetSprite("icon", Table("item").GetString(cost.id + ".iconName"));
        button.SetText("value", itemNum);
    }

    public void SetProgress(float value, int max) => LoverScreen.ShowProgress(Object, "progress", value, max);

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn").SetListener(OnButtonTapped, "NULL");
        xSubObject("btn").SetPressListener((_, isPressed) =>
        {
            if (isPressed)
                hasD4 = xui.GetD4();
            HoldDetector.SetHoldOnListener(isPressed, 0.5f, 0.3f, new XUIEventCallback(this, OnHold),
                new XUIEventCallback(this, SendRequest));
        });
        xButton("resetBtn").SetListener(() => UIMgr.instance.ShowMessageBox(
            "reset_skill_02", MessageBoxMode.CUSTOM_CLOSE, ["word_ok"], null,
            _ => Instance.RequestResetSkill(LoverId, skillId, null), "reset_skill_01"));
    }

    private static void PlayStepSound() =>
        UIMgr.instance.PlaySound("sound/building_UP_public", OtherManager.Voice_Building_Task);

    private void OnHold(JsonTree hold)
    {
        var steps = hold.GetInt("times");
        var heartsLeft = hasD4 - steps * itemNum;
        if (curV < maxV)
            PlayStepSound();
        if (curV < maxV && heartsLeft >= 0)
        {
            xui.SetD4Label(heartsLeft);
            SetProgress(curV + steps, maxV);
        }
        if (heartsLeft < itemNum || curV + steps >= maxV)
            HoldDetector.SetEnd();
    }

    private void SendRequest(JsonTree hold)
    {
        if (curV < maxV)
            Instance.RequestSkillAdd(LoverId, skillId, hold.GetInt("times", 1), failed: xui.InitInfo);
        else
            Instance.RequestSkillLvUp(LoverId, skillId);
    }

    private void OnButtonTapped()
    {
        if (curV >= maxV || hasD4 < itemNum)
            return;
        PlayStepSound();
        if (_clickCount == 0 || Time.Now - _lastClickTime > TapCountSeconds)
            (_clickCount, _lastClickTime) = (0, Time.Now);
        if (++_clickCount < TapsForHint)
            return;
        _clickCount = 0;
        UIMgr.instance.ShowMessage("practice_longPress");
    }
}
