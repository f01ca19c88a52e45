namespace Movra.Game;

// The alliance's growth tasks. All members work on them together, but each claims his own reward.
public partial class ZubUnionController
{
    public void UnionGrowthTaskView(UIEventCallback? cb) => Request(
        "TaskAction.groupGrowthTaskView", [], cb,
        reply => Store.UpdatePropertySet(new JsonTree { ["groupGrowthTaskView"] = reply }),
        showLoading: cb is not null);

    public void GetUnionGrowthTaskReward(string id, UIEventCallback? cb) =>
        Request("TaskAction.getGroupGrowthTask", JsonTree.Create("id", id), cb, reply =>
        {
            UIMgr.instance.PlaySound("sound/click_finish", "Voice_Building_Task2");
            Object.GetZubItemController().FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
            Store.UpdatePropertySet(new JsonTree { ["groupGrowthTaskView.task_get." + id] = 1 });
        });
}
