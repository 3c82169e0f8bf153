# Somebody else has slept under the snow, and means to make up for it.
scene scenario_bg_pass.png scenario_title_7.png bgm011_scenario_tension_comedy.ogg
enter left scenario_chara_fox.png "ヒバナ"
enter-facing right scenario_chara_sheep.png "モコ"
say right "ふわあ…… また ねちゃった。|あれ？ ふとんの 中に|まだ だれか いる。"
sparkle 160 340
say left "まいご星と……|オオカミさん！？"
leave right
enter-facing right scenario_chara_wolf.png "カタナ"
sway right
say right "……不覚。|雪見の つもりが、|ふかふかに まけた。"
say left "刀で ふとんを きれば|よかったのに。"
say right "ふとんに つみは ない。"
hop left
say left "のこりの星は 雲の上なんだ。|いっしょに きてくれる？"
say right "ねすごした ぶんは はたらく。|カタナ、お供しよう。"
curtain
