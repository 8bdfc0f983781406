namespace Willowgate.Tables;

public static class ActivityRows
{
    extension(ActivityDef row)
    {
        public Activity_Type Kind => (Activity_Type)row.m_detailType;
    }
}
